def plan(content, problems):
    return []

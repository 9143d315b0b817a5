"""An error in a source file, printed with the file's name and the line."""


class Problem(Exception):
    def __init__(self, file, line, message):
        super().__init__(file, line, message)
        self.file, self.line, self.message = str(file), line, message

    def __str__(self):
        return f"{self.file}:{self.line}: {self.message}" if self.line else f"{self.file}: {self.message}"

#pragma once

// The file of each sound that the code plays: an OGG file, in spite of its name. The content tool makes it from a score
// in content/sounds/, which has nearly the same name ("level_up" for levelUp, "road" for roadMusic), and checks that
// both places name the same file.
namespace Sound {

// ---- Music ----
inline constexpr const char* roadMusic = "ae8b6efd2f2aac7ea838262d0badc065387676be.png";
inline constexpr const char* roomMusic = "ed1b94f140746916f6be6e3e78b9fe59b62facce.png";
inline constexpr const char* quizMusic = "366c8e0c8fbb10f7c314d334d348bd9169d5d71a.png";
inline constexpr const char* casinoMusic = "16c0e6e234504d9facd62938c4ddec9c754e4493.png";
inline constexpr const char* feverMusic = "3100db5775213469ae3621b8665187c35b9e32fb.png";
inline constexpr const char* bossMusic = "1b6739e3ece65c07e3fb21431c519060fbb6d3af.png";
inline constexpr const char* eventMusic = "6c50f48ead3408aa072b3d2fe4731b060393849d.png";

// ---- Effects ----
inline constexpr const char* tap = "0335d43b022013d3af72ca46a1bd0dfb6528f1c0.png";
inline constexpr const char* cover = "b131e607796ef5d674e92b3afb40ba5dcb8170cb.png";
inline constexpr const char* coverSoft = "19b5749c91b928d5a44d2b127f7a00174651b902.png";
inline constexpr const char* shutter = "6e31fe45a3c2c01a51b26c87953a1f5af74f8bee.png";
inline constexpr const char* levelUp = "174173434989c744a52223f4276558dff0549299.png";
inline constexpr const char* reward = "fecb0975adfd756216e3502666e39d77242b9f7c.png";
inline constexpr const char* shine = "d0ab912c3d1ec431e223644517892164689aeceb.png";
inline constexpr const char* bigReward = "f2df9c6079729e56ee668dafb7e132fcfa1d5882.png";
inline constexpr const char* stamp = "c56bd990cc68cb615857cb6f88519939d4e4a08c.png";
inline constexpr const char* opening = "4a1acf75f0024cd5801104ce64940e18f93a73ea.png";
inline constexpr const char* step = "7b268d35cf1c2236bd7de2b9f884b286d36fbe0a.png";
inline constexpr const char* diceThrow = "a4826ff73e65fe0338b7bbdfdf883426b2c3c6ae.png";
inline constexpr const char* lucky = "e66c478d74ae3cfcfca2a3748d174ca35092bdee.png";
inline constexpr const char* goalSquare = "bf846ac986e1395c969838dbfba3e412477894db.png";
inline constexpr const char* commentIn = "74fed96f9518546e24291da7c29f43d41fc2e202.png";
inline constexpr const char* diceFigure = "5122dc57b2e3418aac57daa43742f4b886bf7b18.png";
inline constexpr const char* gateIn = "51b68c6250cad18626c3bf6bea5b0067737ea648.png";
inline constexpr const char* gateOut = "27e07c19daf80e07d08fa10815f39896e2cf6532.png";
inline constexpr const char* wheelSlowing = "2e0bc2d75b752be3fd4e788f58897f5ec3578d92.png";
inline constexpr const char* wheelTurning = "70e87fa491d81deb2fac8fd5c7cbdb3f1df1e331.png";
inline constexpr const char* wheelStop = "35e0f6d2022311494be078bd06c23896a6fe88f8.png";
inline constexpr const char* wheelResult = "699915bae588b734a17e8ba7d2c0e74b03f9e1f0.png";
inline constexpr const char* fanfare = "6e408080040b1d59803c3d793299556e93639276.png";
inline constexpr const char* recordStart = "17ba1f4b4b19f55b117e6d8abe9024bd88162de1.png";
inline constexpr const char* recordStop = "efa445e27e001ea84468d8e844bcb1e0d7b2a9ad.png";
inline constexpr const char* heartsFull = "c2048e81ebaf420c149a167dd33a0c20382b8dbd.png";
inline constexpr const char* goodbye = "036e3449b5738b413abaa09bedb1f5a39137c6e9.png";
inline constexpr const char* machineIn = "7fe2f9ea009f482fc8565f9603c054f2b925ee63.png";
inline constexpr const char* machineTurn = "225d34fea475bfe7dc4c63e59444d3c9cc8c79ec.png";
inline constexpr const char* ballRolls = "87a720859fa3edf7b0ac2af9abfab6e2787e3627.png";
inline constexpr const char* ballOpens = "a458211164aabdfc6422fae395a535b0f20a2a4a.png";
inline constexpr const char* prizeShown = "91fbccc8e2ca8542e5fda8c22889bb9df0a9c3b5.png";
inline constexpr const char* battleThrow = "6afc54e3054a22eeada665e3f35c06bbe92da2ad.png";
inline constexpr const char* win = "0c7dc255195ca5419b2fc2ab87e713478a4e6031.png";
inline constexpr const char* lose = "b46fed8d7ce3ee0215682ab10cf258f91f8c096c.png";
inline constexpr const char* hardHit = "7ff0175cb1c68973d04c26c46682b0278d9a78f1.png";
inline constexpr const char* hit = "a87167d4dd18ed0dda98049f8d84004c539bbd71.png";
inline constexpr const char* miss = "0dd5ebf8c246493350095af55855601f2d0252ca.png";
inline constexpr const char* again = "bfff82c61824fef5e4c0c7a4c72dbf1731878e38.png";
inline constexpr const char* reelsTurning = "cebbac20fc187bf7fd68bd8dca604ba9b179dd84.png";
inline constexpr const char* reelStop = "59afbaf426416d57d6163143e372b4eda8eda754.png";
inline constexpr const char* lever = "2943b6a8797e5997ffe60994e51a2e11efb17f0b.png";
inline constexpr const char* smallWin = "3ca2b198e413d65b706d7e1488cb05c46c315b8d.png";
inline constexpr const char* goodWin = "f90095dc29cbe986cb30bfa5fdffaba73d5822a8.png";
inline constexpr const char* greatWin = "39b0067be1967a22dcdb8e76c59c1d664f927906.png";
inline constexpr const char* feverStart = "afb81a264ea978f0a5a84c519dc102c42730c7a0.png";
inline constexpr const char* question = "1fec3c30b6eca0928732fb90c41f4fe87abca8e1.png";
inline constexpr const char* tick = "60e31448e32178a23a8d24a77039470f8e931dc3.png";
inline constexpr const char* right = "97d407dc338420ce4a9e89035bd4402be455398c.png";
inline constexpr const char* wrong = "29ab73125cf0a700d967d4e9d9ddfdc043d027e3.png";

}  // namespace Sound

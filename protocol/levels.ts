/** The titles that players earn by playing, from level 1 to 18. */
export const experienceTitles = [
  ['见习骑士', '青铜骑士', '白银骑士', '黄金骑士', '圣骑士'],
  ['青铜领主', '白银领主', '黄金领主', '钻石领主'],
  ['青铜王者', '白银王者', '黄金王者', '钻石王者'],
  ['国王之手', '梅林之眼', '至尊之王', '亚瑟王', '神隐'],
].flat()

const everywhere = ['色情低俗', '政治敏感', '谩骂攻击', '侵犯权益']

/** Why somebody is reported. Phones send the place in the list, from 1 on; in a talk nobody cheats in a game. */
export const reportReasons = { game: [...everywhere, '开黑作弊', '其他'], talk: [...everywhere, '其他'] }

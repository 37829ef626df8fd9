import { user } from '../../protocol/endpoints/user'
import { numberIn, Refusal, serve } from '../api'
import { changeAccount } from './account'

/** Where players are, as others may know it: near which city. The exact place is not kept. */

/** Longitude and latitude. */
const cities: Record<string, [number, number]> = {
  北京: [116.4, 39.9],
  天津: [117.2, 39.1],
  石家庄: [114.5, 38],
  唐山: [118.2, 39.6],
  太原: [112.5, 37.9],
  大同: [113.3, 40.1],
  呼和浩特: [111.7, 40.8],
  包头: [109.8, 40.7],
  赤峰: [118.9, 42.3],
  呼伦贝尔: [119.8, 49.2],
  沈阳: [123.4, 41.8],
  大连: [121.6, 38.9],
  长春: [125.3, 43.9],
  延吉: [129.5, 42.9],
  哈尔滨: [126.5, 45.8],
  齐齐哈尔: [124, 47.3],
  佳木斯: [130.4, 46.8],
  上海: [121.5, 31.2],
  南京: [118.8, 32.1],
  苏州: [120.6, 31.3],
  徐州: [117.2, 34.3],
  杭州: [120.2, 30.3],
  宁波: [121.6, 29.9],
  温州: [120.7, 28],
  合肥: [117.2, 31.8],
  芜湖: [118.4, 31.3],
  福州: [119.3, 26.1],
  厦门: [118.1, 24.5],
  南昌: [115.9, 28.7],
  赣州: [114.9, 25.8],
  济南: [117, 36.7],
  青岛: [120.4, 36.1],
  临沂: [118.4, 35.1],
  郑州: [113.6, 34.7],
  洛阳: [112.5, 34.6],
  南阳: [112.5, 33],
  武汉: [114.3, 30.6],
  宜昌: [111.3, 30.7],
  襄阳: [112.1, 32],
  长沙: [112.9, 28.2],
  衡阳: [112.6, 26.9],
  怀化: [110, 27.6],
  广州: [113.3, 23.1],
  深圳: [114.1, 22.6],
  汕头: [116.7, 23.4],
  湛江: [110.4, 21.3],
  南宁: [108.4, 22.8],
  桂林: [110.3, 25.3],
  海口: [110.3, 20],
  三亚: [109.5, 18.3],
  重庆: [106.5, 29.6],
  成都: [104.1, 30.7],
  绵阳: [104.7, 31.5],
  西昌: [102.3, 27.9],
  贵阳: [106.7, 26.6],
  遵义: [106.9, 27.7],
  昆明: [102.7, 25],
  大理: [100.2, 25.6],
  拉萨: [91.1, 29.7],
  林芝: [94.4, 29.6],
  西安: [108.9, 34.3],
  榆林: [109.7, 38.3],
  兰州: [103.8, 36.1],
  天水: [105.7, 34.6],
  酒泉: [98.5, 39.7],
  西宁: [101.8, 36.6],
  格尔木: [94.9, 36.4],
  银川: [106.2, 38.5],
  乌鲁木齐: [87.6, 43.8],
  喀什: [76, 39.5],
  伊宁: [81.3, 43.9],
  哈密: [93.5, 42.8],
  香港: [114.2, 22.3],
  澳门: [113.5, 22.2],
  台北: [121.6, 25],
  高雄: [120.3, 22.6],
}

const KM_PER_DEGREE = 111
/** Further away, no city says where somebody is. */
const NEAR = 300

/** Between places that are near each other, the earth is flat enough. */
const distance = ([x, y]: [number, number], longitude: number, latitude: number) =>
  Math.hypot((x - longitude) * Math.cos((y * Math.PI) / 180), y - latitude) * KM_PER_DEGREE

/** The nearest city, in words for a player's card; nothing far from all of them. */
export function placeNear(longitude: number, latitude: number): string {
  const [nearest] = Object.entries(cities)
    .map(([name, place]) => ({ name, away: distance(place, longitude, latitude) }))
    .sort((one, other) => one.away - other.away)
  return nearest!.away < NEAR ? `${nearest!.name}附近` : ''
}

serve(user.upPosition, ({ longitude, latitude }, { account }) => {
  const [x, y] = [numberIn(longitude), numberIn(latitude)]
  if (!(Math.abs(x) <= 180 && Math.abs(y) <= 90)) throw new Refusal('位置无法识别')
  if (!account.placed) changeAccount(account, { position: placeNear(x, y) })
  return {}
})

import type { Component } from 'vue'
import { roomNames } from '../protocol/roomNames'

export const HOME = '/pages/tabbar/index/index'
export const SIGN_IN = '/pages/users/login/index'

/** Pages with a bar of the app's own: path under /pages/ and title. */
const titled: Record<string, string> = {
  'commonly/userInfo/userInfo': '个人资料',
  'commonly/medal/medal': '勋章',
  'commonly/contactus/contactus': '联系我们',
  'commonly/set/set': '设置',
  'commonly/realname/realname': '实名认证',
  'commonly/teenagersMode/teenagersMode': '青少年模式',
  'commonly/privacyPolicy/privacyPolicy': '隐私政策',
  'commonly/setPW/setPW': '设置密码',
  'commonly/confirmPW/confirmPW': '确认密码',
  'commonly/openTeenM/openTeenM': '个人中心',
  'commonly/closeTeenM/closeTeenM': '输入密码',
  'commonly/reset/reset': '修改密码',
  'commonly/agreement/agreement': '注册协议',
  'commonly/zhuxiao/index/index': '注销账号',
  'commonly/zhuxiao/yanzheng/yanzheng': '注销账号',
  'commonly/zhuxiao/tixing/tixing': '注销账号',
  'commonly/minors/minors': '未成年人保护计划',
  'commonly/honorCheckIn/honorCheckIn': '荣耀签到',
  'commonly/customer_service/customer_service': '智能客服',
  'commonly/feedback/feedback': '建议和bug反馈',
  'commonly/report/report': '投诉举报',
  'activity/check/check': '账单',
  'activity/exchangeYellowDiamond/exchangeYellowDiamond': '兑换',
  'activity/withdraw/withdraw': '提现',
  'activity/certificateOfWithdrawal/certificateOfWithdrawal': '提现认证',
  'activity/withdrawalAgreement/withdrawalAgreement': '提现协议',
  'activity/activityWeb/activityWeb': '',
  'borad/info': '剧本信息',
  'borad/createRole': '创建角色',
  'affair/guide/index': '攻略',
  'affair/recharge/recharge': '充值',
  'affair/invitationAppFriend/invitationAppFriend': '邀请APP内好友',
  'affair/Strategy/Strategy': '攻略',
  'affair/StrategyC/Strategy': '教程',
  'affair/webView/webView': '赏金赛',
  'affair/invitation/invitation': '邀请有奖',
  'affair/contacts/contacts': '联系人',
  'affair/contactsAdd/contactsAdd': '添加好友',
  'affair/winningRate/winningRate': '胜率',
  'affair/replayMessage/replayMessage': '复盘信息',
  'affair/drovinreplayMessage/drovinreplayMessage': '复盘信息',
}

/** Pages that draw their own bar, or fill the screen: the title is for the browser, and for readers who don't see the page. */
const bare: Record<string, string> = {
  'tabbar/index/index': '',
  'init/index': '',
  'users/login/index': '登录',
  'users/login/code': '验证码',
  'users/login/perfectInfo': '完善资料',
  'users/login/getPhone': '获取手机号',
  'users/login/authLogin': '账号绑定',
  'users/login/email_register': '注册账号',
  'users/login/forgot_password': '忘记密码',
  'users/login/change_password': '新的密码',
  'users/tailorImage/tailorImg': '调整头像',
  'commonly/othersPage/othersPage': '个人主页',
  'commonly/focusOn/focusOn': '关注和粉丝',
  'commonly/credit_score/credit_score': '信誉分',
  'goods/index/index': '商城',
  'goods/bag/bag': '背包',
  'activity/newYear/newYear': '新年活动',
  'activity/clearBright/clearBright': '巅峰对决',
  'activity/happyDragonBoatFestival/index': '港湾福袋',
  'borad/configuration': '配置剧本',
  'borad/public_workshop': 'Orvath工坊',
  'borad/agreement': '工坊协议',
  'borad/encyclopedia': 'Orvath百科',
  'borad/borad_info': '剧本详情',
  'borad/role_info': '角色详情',
  'borad/borad_search': '搜索剧本',
  'borad/custom': '自制剧本',
  'affair/chatDetail/chatDetail': '消息详情',
  'affair/task/task': '任务',
  'affair/rechargeSuccess/rechargeSuccess': '充值成功',
  'affair/rechargeFail/rechargeFail': '充值失败',
  'affair/rechargeWait/rechargeWait': '温馨提醒',
  'affair/ranking/ranking': '排行榜',
  'affair/sharePage/sharePage': '分享有礼',
  'affair/threeClass/threeClass': '等级',
  'affair/combatAndCharm/combatAndCharm': '等级',
  'commonly/editUser/editUser': '昵称',
  'family/editor/editor': '创建家族',
  'family/ranking/ranking': '家族排行榜',
  'family/search/search': '搜索家族',
  'family/detail/detail': '家族',
  'family/review/review': '申请列表',
  'family/rules/rules': '家族说明',
  'family/contribution/contribution': '贡献排行榜',
  'family/recruit/recruit': '招募成员',
  'game/game_krv/tutorial': '新手教程',
  'game/game_dvn_ai/tutorial': '新手教程',
}

/** Addresses that links may still carry, and the pages that answer them. Any other unknown one leads home. */
const moved: Record<string, string> = {
  '/components/realName/realName': '/pages/commonly/realname/realname',
  '/components/wuwang/index': '/pages/init/index',
  '/components/pay-pop/pay-pop': '/pages/affair/recharge/recharge',
  '/pages/webView/webView': '/pages/affair/webView/webView',
  '/pages/family/index/index': `${HOME}?tabActive=1`,
  '/pages/affair/gameC/gameC': '/pages/game/game_liar/index',
  '/pages/affair/gameH/gameH': '/pages/game/game_krv_lan/index',
}

interface Heading {
  /** What the page is called: in the bar above it, and in the browser. */
  title: string
  /** The page draws its own bar, or none. */
  bare: boolean
}

/** A page of the app, and what its address tells it. */
export interface Route extends Heading {
  path: string
  fullPath: string
  query: Partial<Record<string, string>>
}

const headings = new Map<string, Heading>()
for (const [page, title] of Object.entries(titled)) headings.set(`/pages/${page}`, { title, bare: false })
for (const [page, title] of Object.entries(bare)) headings.set(`/pages/${page}`, { title, bare: true })
for (const [room, title] of Object.entries(roomNames)) headings.set(`/pages/game/${room}/index`, { title, bare: true })
if (import.meta.env.DEV) headings.set('/kit', { title: '组件', bare: false })

/** The page that answers an address. */
export function resolve(address: string): Route {
  const asked = new URL(address, location.origin)
  const page = new URL(headings.has(asked.pathname) ? asked : (moved[asked.pathname] ?? HOME), location.origin)
  page.search ||= asked.search
  const { pathname: path, search, searchParams } = page
  return { path, fullPath: path + search, query: Object.fromEntries(searchParams), ...headings.get(path)! }
}

/** Where the app begins. The list of all other pages follows when the first one stands. */
const first: Record<string, () => Promise<{ default: Component }>> = {
  [HOME]: () => import('./pages/tabbar/index/index.vue'),
  [SIGN_IN]: () => import('./pages/users/login/index.vue'),
}
if (import.meta.env.DEV) first['/kit'] = () => import('./components/kit/Showcase.vue')

/** Fetches the code of a page. */
export async function pageAt({ path }: Route): Promise<Component> {
  const fetchPage = first[path] ?? (await import('./pageFiles')).files[`.${path}.vue`]!
  return (await fetchPage()).default
}

import type { Component } from 'vue'
import type { RouteLocationNormalizedLoaded, RouteRecordRaw } from 'vue-router'

export const HOME = '/pages/tabbar/index/index'
export const SIGN_IN = '/pages/users/login/index'

declare module 'vue-router' {
  interface RouteMeta {
    /** The title in the bar above the page. */
    title?: string
    /** The page draws its own bar, or none. */
    bare?: boolean
  }
}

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
  'commonly/editUser/editUser': '昵称',
  'commonly/focusOn/focusOn': '关注',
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
  'affair/chatDetail/chatDetail': '消息详情',
  'affair/contacts/contacts': '联系人',
  'affair/contactsAdd/contactsAdd': '添加好友',
  'affair/winningRate/winningRate': '胜率',
  'affair/replayMessage/replayMessage': '复盘信息',
  'affair/drovinreplayMessage/drovinreplayMessage': '复盘信息',
  'affair/combatAndCharm/combatAndCharm': '',
  'affair/sharePage/sharePage': '',
}

/** Pages that draw their own bar, or fill the screen. */
const bare = `
  tabbar/index/index init/index
  users/login/index users/login/code users/login/perfectInfo users/login/getPhone users/login/authLogin
  users/login/email_register users/login/forgot_password users/login/change_password users/tailorImage/tailorImg
  commonly/othersPage/othersPage commonly/credit_score/credit_score
  goods/index/index goods/bag/bag
  activity/newYear/newYear activity/clearBright/clearBright activity/happyDragonBoatFestival/index
  borad/configuration borad/public_workshop borad/agreement borad/encyclopedia borad/borad_info borad/role_info
  borad/borad_search borad/custom
  affair/task/task affair/rechargeSuccess/rechargeSuccess affair/rechargeFail/rechargeFail affair/rechargeWait/rechargeWait
  affair/ranking/ranking affair/threeClass/threeClass
  family/editor/editor family/ranking/ranking family/search/search family/detail/detail family/review/review
  family/rules/rules family/contribution/contribution family/recruit/recruit
  game/game_krv/index game/game_krv/tutorial game/game_krv_lan/index game/game_krv_text/index game/game_krv_offline/index
  game/game_dvn/index game/game_dvn_ai/index game/game_dvn_ai/tutorial game/game_liar/index game/game_leisure/index
`
  .trim()
  .split(/\s+/)

/** A page's file stands where its path says. Files in capitals are parts of a page, not pages. */
const files = import.meta.glob<Component>(['./pages/**/[a-z]*.vue', './pages/affair/*/Strategy.vue'], { import: 'default' })
const notYet = () => import('./components/NotYet.vue')

/**
 * A page gets from its address what it declares, each as one text. Any further key would become an attribute of its
 * markup, and a link could then run a script.
 */
function declared({ matched, query }: RouteLocationNormalizedLoaded) {
  const page = matched.at(-1)?.components?.default as { props?: object | string[] } | undefined
  const props = page?.props ?? {}
  const names = (Array.isArray(props) ? props : Object.keys(props)).filter((name) => name in query)
  return Object.fromEntries(names.map((name) => [name, [query[name]].flat().at(-1)]))
}

const page = (path: string, meta: RouteRecordRaw['meta']): RouteRecordRaw => {
  const file = files[`./pages/${path}.vue`]
  return {
    path: `/pages/${path}`,
    component: file ?? notYet,
    meta: file ? meta : { title: meta?.title ?? '' },
    props: declared,
  }
}

/** Addresses that links may still carry, and the pages that answer them. Any other unknown one leads home. */
const moved = {
  '/components/realName/realName': '/pages/commonly/realname/realname',
  '/components/wuwang/index': '/pages/init/index',
  '/components/pay-pop/pay-pop': '/pages/affair/recharge/recharge',
  '/pages/webView/webView': '/pages/affair/webView/webView',
  '/pages/family/index/index': `${HOME}?tabActive=1`,
  '/pages/affair/gameC/gameC': '/pages/game/game_liar/index',
  '/pages/affair/gameH/gameH': '/pages/game/game_krv_lan/index',
}

export const routes: RouteRecordRaw[] = [
  ...Object.entries(titled).map(([path, title]) => page(path, { title })),
  ...bare.map((path) => page(path, { bare: true })),
  ...Object.entries(moved).map(([path, redirect]) => ({ path, redirect })),
  { path: '/', redirect: HOME },
  { path: '/:nowhere(.*)*', redirect: HOME },
]

if (import.meta.env.DEV) {
  routes.unshift({ path: '/kit', component: () => import('./components/kit/Showcase.vue'), meta: { title: '组件' } })
}

/*
 * Builds the ready answers once, when the module loads, and hands the same object to every request
 * for them. A question leads either straight to an answer or to a subList of narrower questions.
 * Prices and limits are put into the texts from the constants of other modules, so a change there
 * shows after a restart.
 */
import { creditBands, creditFor } from '../../protocol/credit'
import { myCommon, type Question } from '../../protocol/endpoints/myCommon'
import { founding, WAIT_HOURS } from '../../protocol/families'
import { LEAST_YUAN } from '../../protocol/withdrawal'
import { serve } from '../api'
import { GOLD } from '../money/prices'

/** What players ask most, in the order of their numbers. What an answer promises comes from where it is applied. */

const answer = (text: string): Question => ({ answer: text })
/**
 * Looks for the band that starts exactly at this score, not the one the score falls into. If no
 * band starts there, loading the module throws. An experience of 0.5 reads as 50%.
 */
const percent = (score: number) => `${creditBands.find(({ from }) => from === score)!.experience * 100}%`

/**
 * The keys are the questions as players see them, and their order is the order of the list. A new
 * question needs the next number, since help.test.ts checks that the numbers run from 1 without
 * gaps.
 */
const serviceData: Record<string, Question> = {
  '1.怎么开始一局游戏': {
    subList: {
      怎么快速加入房间: answer('在首页点想玩的游戏，比如“快速局”，就会进入有空位的房间。'),
      怎么和朋友一起玩: answer('在首页点“创建房间”，进入后把房间号告诉朋友，或在房间里点“邀请”。朋友点“搜索房间”输入房间号就能进来。'),
      人不够能开始吗: answer('可以。等一会儿会有机器人玩家来补位，一个人也能玩一整局。'),
    },
  },
  '2.听不到声音或别人听不到我': answer(
    '请在手机设置里允许使用麦克风，并在房间里打开麦克风和扬声器。轮到别人发言或夜晚时，你的麦克风会自动关闭。',
  ),
  '3.信誉分怎么恢复': {
    subList: {
      信誉分怎么增加: answer('每天登录、正常完成一局游戏、在游戏中送出或收到礼物，都会增加1分。'),
      信誉分低有什么影响: answer(
        `低于90分时获得${percent(80)}游戏经验，低于${creditFor.dailyTasks}分时获得${percent(60)}，并且不能领取每日任务和成长任务奖励；低于${creditFor.play}分时没有经验，也不能创建和加入游戏。`,
      ),
      扣分错了怎么申诉: answer('在“我的-信誉分-历史记录”中点击那条扣分，就会把它带给客服。'),
    },
  },
  '4.充值没有到账': answer('支付成功后金钻一般会马上到账。如果等了几分钟还没有，请重新打开APP；仍未到账，请把付款时间和金额发给客服。'),
  '5.钻石和金钻有什么区别': answer(`钻石可以购买装扮和礼物，也可以通过任务获得；金钻来自充值。钻石不够时，1金钻可以抵${GOLD}钻石。`),
  '6.怎么提现': answer(`收到的金钻礼物会变成财富值。财富值满${LEAST_YUAN}元就可以在“账单-提现”里申请，需要先完成实名信息。`),
  '7.怎么加入或创建家族': {
    subList: {
      怎么加入家族: answer(`在“家族”里搜索并申请，族长同意后就能加入。退出家族后，${WAIT_HOURS}小时内不能加入新的家族。`),
      创建家族要多少钻石: answer(`第一次创建需要${founding.first}钻石，以后每次${founding.price}钻石。`),
    },
  },
  '8.怎么举报别人': answer('在房间里点对方的头像，再点“举报”；也可以在对方的个人主页右上角举报。核实后会扣除对方的信誉分。'),
  '9.怎么修改昵称、头像和性别': answer('在“我的”里点自己的头像，就可以修改。性别只能修改一次。'),
  '10.青少年模式是什么': answer('开启后，只能在周五、周六、周日的20时至21时进入房间，不能充值和送礼。关闭时需要输入开启时设置的密码。'),
  '11.怎么注销账号': answer('在“我的-设置-注销账号”里申请。注销后所有资料都会清空，不能恢复。'),
}

serve(myCommon.getCustomservice, () => ({ serviceData }))

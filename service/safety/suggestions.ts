/*
 * Takes in suggestions, lists them and counts their likes. `submitSuggest` cleans and stores a
 * text with its pictures and contact, while `getSuggestList` gives out only its id, words and
 * likes. Likes are rows of their own, counted anew for each list, so no stored total has to be
 * kept in step.
 */
import { myCommon, type Suggestion } from '../../protocol/endpoints/myCommon'
import { cleanText } from '../accounts/words'
import { Limit } from '../accounts/limits'
import { Refusal, serve } from '../api'
import { db, row, rows, run } from '../database'
import { id, oneOf, words } from '../shapes'
import { DAY } from '../time'
import { keepPictures, written } from './written'

/** What players wish for and what they found broken. All read the words and say what they like; the rest is for whoever runs the service. */
db.exec(`create table if not exists suggestions (
  id integer primary key,
  at integer not null,
  uId text not null references accounts on delete cascade,
  kind text not null,
  content text not null,
  happened text not null,
  pictures text not null,
  contact text not null
)`)
// The pair as key lets a player like a suggestion only once. A like goes when either its
// suggestion or its player does.
db.exec(`create table if not exists suggestionLikes (
  suggestion integer not null references suggestions on delete cascade,
  uId text not null references accounts on delete cascade,
  primary key (suggestion, uId)
)`)

/**
 * In the order of `suggest_option`, which counts from 1. The text itself is stored, so a change
 * here leaves older rows as they are.
 */
const kinds = ['功能异常', '不良体验', '新功能建议']
const LISTED = 50

/**
 * The left join keeps suggestions that nobody likes: `count` skips their empty `uId` and gives 0,
 * and `coalesce` turns the missing maximum into 0. `order` becomes part of the statement, so it
 * has to be text written in the code, as in both calls below.
 */
const list = (uId: string, order: string) =>
  rows<Suggestion>(
    `select id, content, count(l.uId) as like_nums, coalesce(max(l.uId = ?), 0) as is_like
     from suggestions s left join suggestionLikes l on l.suggestion = s.id group by s.id order by ${order} limit ${LISTED}`,
    uId,
  )

// Ids grow with time and so stand for age; among equally liked suggestions the newer one leads.
serve(myCommon.getSuggestList, (_given, { account: { uId } }) => ({
  newList: list(uId, 's.id desc'),
  hotList: list(uId, 'like_nums desc, s.id desc'),
}))

const suggestionsOf = new Limit(20, DAY, '今天的建议太多了，请明天再来')

serve(
  myCommon.submitSuggest,
  { ...written, suggest_option: oneOf(1, 2, 3), user_sub_date: words(20) },
  ({ suggest_option, user_sub_date, content, file_json, contact }, { account }) => {
    const text = cleanText(content, 500, '最多500个字')
    if (!text) throw new Refusal('请输入问题描述')
    // Comes after the check for empty words, which therefore cost nothing, and before anything is
    // stored.
    suggestionsOf.spend(account.uId)
    run(
      'insert into suggestions (at, uId, kind, content, happened, pictures, contact) values (?, ?, ?, ?, ?, ?, ?)',
      Date.now(),
      account.uId,
      kinds[suggest_option - 1]!,
      text,
      user_sub_date,
      keepPictures(file_json, account),
      contact,
    )
    return {}
  },
)

serve(myCommon.likeSuggest, { id, type: oneOf(1, 2) }, ({ id: suggestion, type }, { account }) => {
  // Without this, taking back a like from a suggestion that is gone would pass unnoticed, for
  // deleting nothing is no error.
  if (!row('select 1 from suggestions where id = ?', suggestion)) throw new Refusal('这条建议已经不在了')
  // Either statement can be repeated without harm, and both take the suggestion first and the
  // player second, so the values below fit both.
  run(
    type === 1 ? 'insert or ignore into suggestionLikes values (?, ?)' : 'delete from suggestionLikes where suggestion = ? and uId = ?',
    suggestion,
    account.uId,
  )
  return {}
})

import { type Cues, same, say } from '../cue.ts'

/** What the text and table rooms play without fetching it first. */
export const shipped: Cues = {
  'sel_kill.mp3': say('请选择，刺杀的目标。', 'shadow'),
  'task_click.mp3': same('common/taskVoteSound.mp3'),
  'task_success_bgm.mp3': same('gameMusic/task_success_bgm.mp3'),
}

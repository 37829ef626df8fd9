import { main } from '../endpoint'

export const statistics = {
  /** `json` is the text of one usage event. */
  submit: main<{ json: string }>('POST /sys/report'),
}

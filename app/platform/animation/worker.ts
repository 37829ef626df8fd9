/*
 * Passes each order it receives to `take` and posts every report back.
 */
import { type Order, take } from './projector'

addEventListener('message', ({ data }: MessageEvent<Order>) => take(data, (report) => postMessage(report)))

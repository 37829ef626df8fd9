/** Loaded before the service: its clock, and the time that its replies tell, begin at `CLOCK`. */
import { ServerResponse } from 'node:http'

const now = Date.now
const ahead = Date.parse(process.env.CLOCK) - now()
Date.now = () => now() + ahead

const { writeHead } = ServerResponse.prototype
ServerResponse.prototype.writeHead = function (...given) {
  this.setHeader('date', new Date(Date.now()).toUTCString())
  return writeHead.apply(this, given)
}

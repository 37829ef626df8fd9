export { notification } from './notification'
export { user } from './user'

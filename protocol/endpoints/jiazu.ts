import { main, type Params } from '../endpoint'

/* @__NO_SIDE_EFFECTS__ */
const old = (path: string) => main<Params, object>(`GET ${path}`, { unsigned: true })

/** The families' operations as older versions of the app call them: by the same paths, unsigned. */
export const jiazu = {
  create: old('family/create'),
  familylist: old('family/familylist'),
  join: old('family/join'),
  examine: old('family/examine'),
  memberlist: old('family/memberlist'),
  familyinfo: old('family/familyinfo'),
  ranklist: old('family/ranklist'),
  detachment: old('family/detachment'),
  commission: old('family/commission'),
  signin: old('family/signin'),
  refuel: old('family/refuel'),
  waitexamine: old('family/waitexamine'),
  update: old('family/update'),
  taskfamilydailylist: old('task/taskfamilydailylist'),
}

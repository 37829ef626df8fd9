import { useBoard } from '@/store/board'
import type { Role } from '../../../protocol/endpoints/myCommon'

/** What a tile shows of a role. */
export const tileOf = ({ name, image_small, role_type, group }: Pick<Role, 'name' | 'image_small' | 'role_type' | 'group'>) => ({
  role_name: name,
  role_image: image_small,
  role_type,
  group,
  addReductionText: useBoard().add_reduction_configuration[name],
})

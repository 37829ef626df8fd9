import type { RoleDetail } from '../../../protocol/endpoints/myCommon'

type Example = Pick<RoleDetail['example'][number], 'text'> & Partial<RoleDetail['example'][number]>

/** The parts of a worked example: a name in double square brackets that is known stands for its role, anything else is text. */
export const parseExampleText = ({ text = '', related = [] }: Partial<Example>) =>
  text
    .split(/(\[\[[^\]]+\]\])/)
    .filter(Boolean)
    .map((piece) => {
      const role = related.find(({ name }) => piece === `[[${name}]]`)
      return { text: role?.name ?? piece, role }
    })

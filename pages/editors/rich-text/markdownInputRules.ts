import {
  InputRule,
  inputRules,
  textblockTypeInputRule,
  wrappingInputRule
} from "prosemirror-inputrules"
import type { MarkType, Schema } from "prosemirror-model"
import type { Command, Plugin } from "prosemirror-state"

/** Markdown becomes what it means while it is typed, or it would be sent as mere signs. */
export function markdownInputRules({ nodes, marks }: Schema, deepestHeading = 3): Plugin {
  return inputRules({
    rules: [
      textblockTypeInputRule(
        new RegExp(`^(#{1,${deepestHeading}})\\s$`),
        nodes.heading!,
        ([, signs]) => ({
          level: signs?.length
        })
      ),
      wrappingInputRule(/^>\s$/, nodes.blockquote!),
      wrappingInputRule(/^[-*+]\s$/, nodes.bullet_list!),
      wrappingInputRule(
        /^(\d{1,9})[.)]\s$/,
        nodes.ordered_list!,
        ([, number]) => ({ order: Number(number) }),
        ([, number], list) => list.childCount + Number(list.attrs.order) === Number(number)
      ),
      textblockTypeInputRule(/^```([\w+-]*)\s$/, nodes.code_block!, ([, params]) => ({ params })),
      markRule("**", marks.strong!),
      markRule("__", marks.strong!),
      markRule("~~", marks.strikethrough!),
      markRule("`", marks.code!),
      markRule("*", marks.em!),
      markRule("_", marks.em!)
    ]
  })
}

/** `**word**` becomes a strong word as soon as its last sign is typed. */
function markRule(sign: string, mark: MarkType): InputRule {
  const quoted = sign.replace(/[*]/g, "\\$&")
  const char = quoted.slice(0, quoted.length / sign.length)
  const pattern = `(?:^|[^\\p{L}\\p{N}${char}])(${quoted}([^\\s${char}](?:[^${char}]*[^\\s${char}])?)${quoted})$`
  return new InputRule(
    new RegExp(pattern, "u"),
    (state, [whole, marked = "", text = ""], _start, end) => {
      // The last character is not in the document yet.
      const from = end - marked.length + 1
      const { parent } = state.doc.resolve(from)
      if (!whole || !parent.type.allowsMarkType(mark)) return null
      const { tr } = state
      const textEnd = from + sign.length + text.length
      tr.delete(textEnd, end).delete(from, from + sign.length)
      return tr.addMark(from, from + text.length, mark.create()).removeStoredMark(mark)
    }
  )
}

/** "```ts" and Enter begin code, as the blank does that nobody types there. */
export const openCodeBlock: Command = ({ selection, schema, tr }, dispatch) => {
  const { $from, empty } = selection
  const params = /^```([\w+-]*)$/.exec($from.parent.textContent)?.[1]
  const isAtEnd = empty && $from.parentOffset === $from.parent.content.size
  if (params === undefined || !isAtEnd || $from.parent.type.name !== "paragraph") return false
  tr.delete($from.start(), $from.end())
  dispatch?.(
    tr
      .setBlockType($from.start(), $from.start(), schema.nodes.code_block!, { params })
      .scrollIntoView()
  )
  return true
}

import {
  InputRule,
  inputRules,
  textblockTypeInputRule,
  undoInputRule,
  wrappingInputRule
} from "prosemirror-inputrules"
import type { MarkType, ResolvedPos, Schema } from "prosemirror-model"
import { Plugin, type Command } from "prosemirror-state"

/**
 * Markdown becomes what it means while it is typed, or it would be sent as mere signs. Underscores stay: names
 * such as `__init__` are made of them.
 */
export function markdownInputRules(schema: Schema, deepestHeading = 3): readonly Plugin[] {
  const { nodes, marks } = schema
  const emphasis = [marks.strong!, marks.em!, marks.strikethrough!]
  const rules = inputRules({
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
      markRule("~~", marks.strikethrough!),
      markRule("`", marks.code!),
      markRule("*", marks.em!)
    ]
  })
  return [giveSignsBack(emphasis), rules]
}

/** In `int *p = a*b` only the letter behind the second sign tells that neither is one of emphasis. */
function giveSignsBack(emphasis: readonly MarkType[]): Plugin {
  return new Plugin({
    props: {
      handleTextInput(view, from, to, text) {
        const { nodeBefore } = view.state.doc.resolve(from)
        const isAfterEmphasis = emphasis.some((mark) => mark.isInSet(nodeBefore?.marks ?? []))
        if (from !== to || !isAfterEmphasis || !/^[\p{L}\p{N}]/u.test(text)) return false
        if (!undoInputRule(view.state, view.dispatch)) return false
        view.dispatch(view.state.tr.insertText(text).scrollIntoView())
        return true
      }
    }
  })
}

/** Paths, patterns and sums keep their asterisks: emphasis begins and ends where words do. */
const beforeEmphasis = String.raw`[\s([{"'-]|[^\0-\x7F\p{L}\p{N}]`

/** `**word**` becomes a strong word as soon as its last sign is typed. */
function markRule(sign: string, mark: MarkType): InputRule {
  const isCode = sign === "`"
  const quoted = sign.replace(/[*]/g, "\\$&")
  const char = quoted.slice(0, quoted.length / sign.length)
  const before = isCode ? "[^\\p{L}\\p{N}`]" : beforeEmphasis
  const first = isCode ? "[^\\s`]" : `[^\\s${char}.,:;/]`
  const pattern = `(?:^|${before})(${quoted}(${first}(?:[^${char}]*[^\\s${char}])?)${quoted})$`
  return new InputRule(
    new RegExp(pattern, "u"),
    (state, [whole, marked = "", text = ""], _start, end) => {
      // The last character is not in the document yet.
      const from = end - marked.length + 1
      const place = state.doc.resolve(from)
      if (!whole || !place.parent.type.allowsMarkType(mark)) return null
      if (!isCode && isInOpenCode(place)) return null
      const { tr } = state
      const textEnd = from + sign.length + text.length
      tr.delete(textEnd, end).delete(from, from + sign.length)
      return tr.addMark(from, from + text.length, mark.create()).removeStoredMark(mark)
    }
  )
}

/** Its second sign is still to come. */
const isInOpenCode = ({ parent, parentOffset }: ResolvedPos): boolean =>
  parent.textBetween(0, parentOffset).split("`").length % 2 === 0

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

import { REGEX_INLINE_MATH_DOLLARS_ESCAPED } from "@benrbray/prosemirror-math"
import { InputRule } from "prosemirror-inputrules"
import type { NodeType } from "prosemirror-model"
import { parseDollarInlineMath } from "#engines/markdown/index.ts"

/** The toolkit asks for every typed letter, also for those behind a formula. */
const typedMath = new RegExp(`${REGEX_INLINE_MATH_DOLLARS_ESCAPED.source}$`)

/** A typed "$" that closes a formula draws it. Between two prices it stays a dollar. */
export function makeCurrencySafeInlineMathInputRule(nodeType: NodeType): InputRule {
  return new InputRule(typedMath, ({ doc, schema, tr }, [typed], start, end) => {
    const place = doc.resolve(start)
    const before = place.nodeBefore?.text ?? ""
    const text = before + typed
    const math = parseDollarInlineMath(text, before.length)
    if (typeof math === "string" || math.nextIndex !== text.length) return null
    const { parent } = place
    if (!parent.canReplaceWith(place.index(), doc.resolve(end).index(), nodeType)) return null
    return tr.replaceRangeWith(start, end, nodeType.create(null, schema.text(math.node.value)))
  })
}

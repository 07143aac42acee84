/*
 * Collects the ProseMirror plugins for formulas: node views that draw them, the toolkit's own
 * plugin, undo keys for their source, and input rules that turn typed dollars into nodes. The node
 * types come from the file schema, so the plugins belong to documents of that schema.
 */
import {
  createMathView,
  makeBlockMathInputRule,
  mathPlugin,
  REGEX_BLOCK_MATH_DOLLARS
} from "@benrbray/prosemirror-math"
import { redo, undo } from "prosemirror-history"
import { inputRules } from "prosemirror-inputrules"
import { Plugin } from "prosemirror-state"
import type { NodeViewConstructor } from "prosemirror-view"
import { markdownFileSchema } from "../document/markdownFileSchema.ts"
import { makeCurrencySafeInlineMathInputRule } from "./makeCurrencySafeInlineMathInputRule.ts"

const { math_inline: inline, math_display: display } = markdownFileSchema.nodes

/** Formulas: drawn, opened to be edited, and made by typing dollars. */
export const MathBehavior: readonly Plugin[] = [
  new Plugin({
    props: {
      nodeViews: {
        math_inline: drawUnlessTooLong(createMathView(false)),
        math_display: drawUnlessTooLong(createMathView(true))
      }
    }
  }),
  mathPlugin,
  passMathSourceKeys(),
  inputRules({
    rules: [
      makeCurrencySafeInlineMathInputRule(inline!),
      makeBlockMathInputRule(REGEX_BLOCK_MATH_DOLLARS, display!)
    ]
  })
]

/** In characters. Drawing a longer one would hold up the page. */
const LONGEST_FORMULA = 5000

/**
 * A formula of size 5000 is still drawn, while one of 5001 gets a plain code element that holds
 * its text. The size is read only when a view is made.
 */
function drawUnlessTooLong(draw: NodeViewConstructor): NodeViewConstructor {
  return (node, ...others) => {
    if (node.content.size <= LONGEST_FORMULA) return draw(node, ...others)
    const dom = document.createElement("code")
    return { dom, contentDOM: dom }
  }
}

/** The source of a formula is an editor of its own, without a history: undo is the whole document's. */
function passMathSourceKeys(): Plugin {
  return new Plugin({
    view(view) {
      const press = (event: KeyboardEvent) => {
        const key = event.key.toLowerCase()
        const isInSource = event.target instanceof Element && event.target.closest(".math-src")
        const isCommand = (event.metaKey || event.ctrlKey) && !event.altKey
        if (!isInSource || !isCommand || (key !== "z" && key !== "y")) return
        event.preventDefault()
        event.stopPropagation()
        // Ctrl+Y and Ctrl+Shift+Z redo, Ctrl+Z undoes, in the outer document.
        const command = key === "y" || event.shiftKey ? redo : undo
        command(view.state, view.dispatch)
      }
      // Capturing brings the key here before the source's own editor inside sees it, and
      // stopPropagation then keeps it from there.
      view.dom.addEventListener("keydown", press, { capture: true })
      return { destroy: () => view.dom.removeEventListener("keydown", press, { capture: true }) }
    }
  })
}

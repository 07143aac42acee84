/*
 * Gives code blocks a node view that colours their text and carries the name of their language.
 * Each view owns a `CodeColours`; when that reports, the view turns the result into decorations
 * and dispatches them as metadata, and the plugin's state swaps them in for that block. Between
 * reports the old decorations only move along with edits, so the colours do not flicker while
 * somebody types.
 */
import type { Node } from "prosemirror-model"
import { Plugin, PluginKey, type EditorState } from "prosemirror-state"
import { Decoration, DecorationSet, type NodeViewConstructor } from "prosemirror-view"
import { codeKinds } from "#shared/helpers/code-colours/index.ts"
import { CodeColours } from "../../../base/design-system/index.ts"
import type { InlineViews } from "../../rich-text/index.ts"
import { DEFAULT_CODE_BLOCK_LANGUAGE_LABELS } from "./codeBlockLanguageLabels.ts"

/**
 * Positions in the document of the transaction that carries them. `colours` replaces all that
 * stood between them.
 */
interface ColouredCode {
  readonly from: number
  readonly to: number
  readonly colours: readonly Decoration[]
}

const key = new PluginKey<DecorationSet>("codeBlock")

/** In characters. Longer code stays plain: each piece with a colour is an element of its own. */
const LONGEST_COLOURED_CODE = 50_000

/** Blocks of code in the colours of their language, with its name. `views` draws the tools beside them. */
export function createCodeBlockWithLanguage(
  labels: Readonly<Record<string, string>>,
  views: InlineViews
): Plugin<DecorationSet> {
  const names = { ...DEFAULT_CODE_BLOCK_LANGUAGE_LABELS, ...labels }
  return new Plugin<DecorationSet>({
    key,
    state: {
      init: () => DecorationSet.empty,
      apply(transaction, before) {
        const moved = before.map(transaction.mapping, transaction.doc)
        const code = transaction.getMeta(key) as ColouredCode | undefined
        if (!code) return moved
        // The borders of a block take up positions of their own, so the range never touches the
        // colours of a neighbouring block.
        return moved.remove(moved.find(code.from, code.to)).add(transaction.doc, [...code.colours])
      }
    },
    props: {
      decorations: (state) => markEdited(state, key.getState(state) ?? DecorationSet.empty),
      nodeViews: { code_block: drawCode(views, names) }
    }
  })
}

/** A drawing hides its source, but not from who has the cursor in it. */
function markEdited({ doc, selection }: EditorState, colours: DecorationSet): DecorationSet {
  const { $from, $to } = selection
  // A selection that reaches beyond one block marks none of them as edited.
  if ($from.parent.type.name !== "code_block" || !$from.sameParent($to)) return colours
  // Made from the current selection at each call and not stored, so it never has to be removed.
  const edited = Decoration.node($from.before(), $from.after(), { class: "is-edited" })
  return colours.add(doc, [edited])
}

/** The first word behind the fence. What follows is meant for other programs. */
export function languageOf({ attrs }: Node): string {
  // The pattern can match nothing, so there is always a result: "JS {1,3}" gives "js", and empty
  // params give "".
  return /^[^\s{,]*/.exec(attrs.params as string)![0].toLowerCase()
}

function drawCode(
  views: InlineViews,
  names: Readonly<Record<string, string>>
): NodeViewConstructor {
  return (node, view, getPos, ...others) => {
    const drawn = views.createForCode(node, view, getPos, ...others)
    const language = languageOf(node)
    const colours = new CodeColours(language)
    let code = node.textContent
    const { dom } = drawn
    dom.className = CODE_BLOCK_CLASS
    dom.dataset.language = names[language] ?? language

    const read = () => {
      if (language && code.length <= LONGEST_COLOURED_CODE) colours.read(code)
    }
    const stop = colours.subscribe(() => {
      const position = getPos()
      // A report may find the block gone from the document or the editor closed.
      if (position === undefined || view.isDestroyed) return
      // `getPos` gives the place before the block, and its text begins one further.
      const from = position + 1
      const coloured = { from, to: from + code.length, colours: colourCode(code, from, colours) }
      view.dispatch(view.state.tr.setMeta(key, coloured))
    })
    read()
    return {
      ...drawn,
      update(next, ...rest) {
        // False makes the editor build a new view, which a new language needs: `colours` and the
        // label are set once per view.
        if (next.type !== node.type || next.attrs.params !== node.attrs.params) return false
        if (next.textContent !== code) {
          code = next.textContent
          read()
        }
        return drawn.update!(next, ...rest)
      },
      destroy() {
        stop()
        colours.close()
        drawn.destroy!()
      }
    }
  }
}

export const CODE_BLOCK_CLASS = "file-markdown-code"

/**
 * Each line is a row of pairs: a length, then an index into `codeKinds`. With `start` 11 and
 * `lineStart` 4, a first pair of length 3 covers 15 to 18. Places begin anew at each line, so the
 * line ends need no pair.
 */
function colourCode(code: string, start: number, colours: CodeColours): Decoration[] {
  const pieces: Decoration[] = []
  let lineStart = 0
  for (const line of colours.getPages().flat()) {
    let place = lineStart
    for (let index = 0; index < line.length; index += 2) {
      const end = place + line[index]!
      const kind = codeKinds[line[index + 1]!]
      if (kind && kind !== "plain") {
        pieces.push(Decoration.inline(start + place, start + end, { class: `code-${kind}` }))
      }
      place = end
    }
    const lineEnd = code.indexOf("\n", lineStart)
    // That was the last line of the code, and further rows would have no place in it.
    if (lineEnd < 0) break
    lineStart = lineEnd + 1
  }
  return pieces
}

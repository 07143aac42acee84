/*
 * Tracks which chips are new in the editor, fades them in, and reports those that vanish. Each
 * transaction runs through newChipPositions, whose list of positions is the plugin's state and
 * feeds the decorations. After a change of the document, an appended transaction tidies spaces
 * before punctuation, and the view then compares the old document with the new one to find removed
 * chips. A plain Backspace right behind a chip takes the whole chip out.
 */
import { Plugin, PluginKey, type Transaction } from "prosemirror-state"
import { Decoration, DecorationSet } from "prosemirror-view"
import {
  chipBeforeCaret,
  chipsIn,
  dropSpacesBeforePunctuation,
  removeChip,
  removedChips
} from "./chipEditing.ts"
import type { ChipSource } from "./ChipSource.ts"

const newChips = new PluginKey<readonly number[]>("new chips")

/** Keeps the words around chips in order, shows new chips as new, and tells of those that went. */
export const chipPlugin = (onRemoved: (chips: readonly ChipSource[]) => void): Plugin =>
  new Plugin<readonly number[]>({
    key: newChips,
    state: { init: () => [], apply: (tr, positions) => newChipPositions(tr, positions) },
    // ProseMirror asks again after an appended transaction, so this settles only because
    // dropSpacesBeforePunctuation gives null once nothing is left to drop.
    appendTransaction: (transactions, _before, state) =>
      transactions.some((tr) => tr.docChanged) ? dropSpacesBeforePunctuation(state) : null,
    view: () => ({
      update({ state }, before) {
        const removed = removedChips(before.doc, state.doc)
        if (removed.length > 0) onRemoved(removed)
      }
    }),
    props: {
      handleKeyDown({ state, dispatch }, { key, ctrlKey, metaKey, altKey }) {
        if (key !== "Backspace" || ctrlKey || metaKey || altKey) return false
        const chip = chipBeforeCaret(state)
        if (chip === null) return false
        dispatch(removeChip(state, chip))
        return true
      },
      decorations: (state) =>
        DecorationSet.create(
          state.doc,
          (newChips.getState(state) ?? []).map((pos) =>
            Decoration.node(pos, pos + 1, {
              class:
                "motion-safe:transition-opacity motion-safe:duration-200 motion-safe:starting:opacity-0"
            })
          )
        )
    }
  })

/** Follows them through a change, and takes in those that it adds. What is undone brings nothing new. */
export function newChipPositions(tr: Transaction, positions: readonly number[]): readonly number[] {
  if (!tr.docChanged) return positions
  const follow = (pos: number): number[] => {
    // Side 1 moves a chip along with text put in right before it: with a chip at 1, typing "x" at
    // 1 gives 2. Position pos + 1 would be past the chip, so deletedAfter is what tells that the
    // chip itself went.
    const { pos: next, deletedAfter } = tr.mapping.mapResult(pos, 1)
    return deletedAfter ? [] : [next]
  }
  const followed = positions.flatMap(follow)
  // prosemirror-history sets this key on undo and redo alike. Chips that were already new are
  // still followed.
  if (tr.getMeta("history$") !== undefined) return followed
  // Chips from before the change are mapped to where they stand now, so whatever stands elsewhere
  // was added by this transaction.
  const old = new Set(chipsIn(tr.before).flatMap(({ pos }) => follow(pos)))
  const added = chipsIn(tr.doc).flatMap(({ pos }) => (old.has(pos) ? [] : pos))
  return [...followed, ...added]
}

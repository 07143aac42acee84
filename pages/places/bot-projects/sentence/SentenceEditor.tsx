/*
 * Edits a sentence in a contentEditable element whose content React doesn't manage. The DOM is
 * filled once from the first pieces; after each edit piecesOf reads it back and onChange gets the
 * result. Meanwhile useCaretMention finds the mention at the caret, its query drives the people
 * search, and followKeys moves through the matches or picks one while focus stays in the text.
 */
import {
  useId,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type KeyboardEvent,
  type Ref
} from "react"
import { cn, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSearchPeople, type Person } from "../../../bots/projects/index.ts"
import { buildChip } from "./buildChip.ts"
import { MentionMenu, optionId } from "./MentionMenu.tsx"
import { piecesOf, type Piece } from "./pieces.ts"
import { useCaretMention } from "./useCaretMention.ts"

export interface SentenceEditorHandle {
  readonly focus: () => void
  /** As if somebody had typed "@". */
  readonly startMention: () => void
}

export interface SentenceEditorProps {
  readonly ref: Ref<SentenceEditorHandle>
  /** What stands in it at first. */
  readonly pieces: readonly Piece[]
  readonly isReadOnly: boolean
  /** Of what says why it is there again. */
  readonly errorId: string | undefined
  readonly onChange: (pieces: readonly Piece[]) => void
  /** Enter. */
  readonly onDone: () => void
}

/** Takes a sentence in which people stand as chips. */
export function SentenceEditor({
  ref,
  pieces,
  isReadOnly,
  errorId,
  onChange,
  onDone
}: SentenceEditorProps) {
  const t = useTranslations("Bots.new_project")
  const editor = useRef<HTMLDivElement>(null)
  const menuId = useId()
  // Later values of the prop are ignored. Rebuilding the DOM from them would lose the caret.
  const [first] = useState(pieces)
  // Changed in place by pick, without a render. It gives piecesOf the people behind the ids on the
  // chips.
  const [known] = useState(
    () =>
      new Map(
        pieces.flatMap((piece) =>
          piece.kind === "person" ? [[piece.person.id, piece.person] as const] : []
        )
      )
  )
  const { mention, read, dismiss } = useCaretMention(editor)
  const query = mention?.query ?? ""
  const { people, isLoading } = useSearchPeople(query)
  const [moved, setMoved] = useState({ query, place: 0 })
  // A new query starts at 0 again. If the same query's list shrinks, the place is clamped: place 4
  // of 3 people becomes 2.
  const active = moved.query === query ? Math.min(moved.place, people.length - 1) : 0
  const chipOf = useSivoStableCallback((person: Person) =>
    buildChip(person, t("chip", { name: person.name }))
  )

  // chipOf must keep its identity: a new one would run this again and replace what was typed with
  // the first pieces.
  useLayoutEffect(() => {
    editor.current!.replaceChildren(
      ...first.map((piece) => (piece.kind === "text" ? piece.text : chipOf(piece.person)))
    )
    // What is typed from then on is the editor's own.
  }, [first, chipOf])

  const emitChange = (): void => {
    const root = editor.current!
    // An empty line would stand where the example is to show.
    if (
      root.textContent.trim() === "" &&
      root.children.length <= 1 &&
      !root.querySelector("span")
    ) {
      root.replaceChildren()
    }
    onChange(piecesOf(root, known))
  }
  const pick = (person: Person): void => {
    if (!mention) return
    const { range } = mention
    // Has to come before emitChange, which reads the new chip back through this map.
    known.set(person.id, person)
    const space = document.createTextNode(" ")
    range.deleteContents()
    range.insertNode(space)
    range.insertNode(chipOf(person))
    document.getSelection()?.collapse(space, 1)
    // Changes made by script fire no input event, so the mention and the parent are brought up to
    // date by hand.
    read()
    emitChange()
  }
  const focus = (): void => {
    const root = editor.current!
    // Asked before focusing, which can itself move the selection. A caret already inside stays
    // where it was; otherwise it goes to the end.
    const isInside = root.contains(document.getSelection()?.anchorNode ?? null)
    root.focus()
    if (isInside) return
    document.getSelection()?.selectAllChildren(root)
    document.getSelection()?.collapseToEnd()
  }
  useImperativeHandle(ref, () => ({
    focus,
    startMention() {
      focus()
      // Holds the text up to the caret. A mention needs a blank before its "@", so "Hi" gets " @"
      // and "Hi " gets "@".
      const before = new Range()
      before.selectNodeContents(editor.current!)
      const { anchorNode, anchorOffset } = document.getSelection()!
      before.setEnd(anchorNode!, anchorOffset)
      // Only so it can be undone by key.
      document.execCommand("insertText", false, /\S$/.test(before.toString()) ? " @" : "@")
    }
  }))

  const followKeys = (event: KeyboardEvent): void => {
    // During composition, Enter and the arrows belong to the input method.
    if (event.nativeEvent.isComposing) return
    // Adding the length keeps the remainder from going negative: up from 0 among 3 people gives 2.
    const move = (step: number): void =>
      setMoved({ query, place: (active + step + people.length) % people.length })
    const person = people[active]
    if (mention && event.key === "Escape") {
      event.stopPropagation()
      dismiss()
    } else if (mention && person && event.key === "ArrowDown") move(1)
    else if (mention && person && event.key === "ArrowUp") move(-1)
    else if (mention && person && (event.key === "Enter" || event.key === "Tab")) pick(person)
    else if (event.key === "Enter" && !event.shiftKey) {
      // A held Enter finishes only once, yet its repeats still reach preventDefault and add no
      // line.
      if (!event.repeat) onDone()
    } else return
    event.preventDefault()
  }

  return (
    <>
      <div
        ref={editor}
        role="textbox"
        tabIndex={0}
        contentEditable={isReadOnly ? false : "plaintext-only"}
        suppressContentEditableWarning
        dir="auto"
        aria-label={t("sentence")}
        aria-placeholder={t("placeholder")}
        aria-multiline
        aria-readonly={isReadOnly}
        aria-invalid={errorId !== undefined}
        aria-describedby={errorId}
        aria-autocomplete="list"
        aria-controls={mention ? menuId : undefined}
        aria-activedescendant={mention && people.length > 0 ? optionId(menuId, active) : undefined}
        data-placeholder={t("placeholder")}
        onInput={emitChange}
        onKeyDown={followKeys}
        className={cn(
          "min-h-20 w-full cursor-text text-ui-lg wrap-anywhere whitespace-pre-wrap outline-none",
          "empty:before:text-subtle empty:before:content-[attr(data-placeholder)]",
          isReadOnly && "opacity-70"
        )}
      />
      {mention && !isReadOnly && (
        <MentionMenu
          id={menuId}
          query={query}
          anchor={mention.range}
          people={people}
          isLoading={isLoading}
          active={active}
          onPick={pick}
        />
      )}
    </>
  )
}

/*
 * Shows a phrase and, when `phraseKey` changes, keeps the old one beside the new until its last
 * piece has finished its animation. State is settled during render: the phrase last shown moves to
 * `exiting`, and the new one takes its place. Both go through `toUnits`, which wraps words and
 * elements in numbered spans whose index is handed to the stylesheet as a custom property. The end
 * of the animation on the last of those spans clears `exiting`.
 */
import {
  Children,
  cloneElement,
  Fragment,
  isValidElement,
  useState,
  type AnimationEvent,
  type CSSProperties,
  type ReactElement,
  type ReactNode
} from "react"
import {
  countUnits,
  extractPlainText,
  isSpace,
  splitDirections,
  splitWords
} from "./crossfadeText.ts"
import { SivoPerWordCrossfadeGroup } from "./SivoPerWordCrossfadeGroup.tsx"
import "./crossfade.css"

export interface SivoPerWordCrossfadeProps {
  /** Another key is another phrase. */
  readonly phraseKey: string | number
  readonly children: ReactNode
  readonly isAnimated?: boolean | undefined
}

interface Phrase {
  readonly key: string | number
  readonly content: ReactNode
}

/** A short phrase. When another one takes its place, they change over word by word. */
export function SivoPerWordCrossfade({
  phraseKey,
  children,
  isAnimated = true
}: SivoPerWordCrossfadeProps) {
  const [shown, setShown] = useState<Phrase>({ key: phraseKey, content: children })
  const [exiting, setExiting] = useState<Phrase | null>(null)
  const [swaps, setSwaps] = useState(0)
  // State is set during render, so React repeats the render at once and no frame shows the new
  // phrase without the old one leaving. The conditions end the repetition: in the next pass key
  // and content match.
  if (shown.key !== phraseKey) {
    setShown({ key: phraseKey, content: children })
    // A phrase without units would have no last unit whose animation could end, so it would never
    // be removed. The same holds where nothing is animated.
    setExiting(isAnimated && countUnits(shown.content) > 0 ? shown : null)
    // The count supplies the keys. After the first swap the old phrase has key 0, which it had
    // while shown, and the new one has key 1. A second swap during the exit puts phrase 1 in
    // `exiting` and drops phrase 0 at once.
    setSwaps(swaps + 1)
  } else if (shown.content !== children) {
    // New content under the same key is taken over without a swap, so that a later swap sends out
    // what was shown last.
    setShown({ key: phraseKey, content: children })
  }
  const removeExiting = ({ target, currentTarget }: AnimationEvent) => {
    const units = currentTarget.querySelectorAll(".sivo-per-word-crossfade-unit")
    // Animation events bubble, so this runs for each unit and for animations inside the pieces
    // too. Only the last unit in document order, the one with the highest index, lets the phrase
    // go.
    if (target === units[units.length - 1]) setExiting(null)
  }
  return (
    <span className="inline-grid max-w-full min-w-0">
      {exiting && (
        <span
          key={swaps - 1}
          dir="auto"
          aria-hidden
          data-phase="exiting"
          className="sivo-per-word-crossfade"
          onAnimationEnd={removeExiting}
        >
          {toUnits(exiting.content)}
        </span>
      )}
      <span
        key={swaps}
        dir="auto"
        data-swapped={swaps > 0}
        data-animate={isAnimated}
        className="sivo-per-word-crossfade"
      >
        <Spoken content={children} />
      </span>
    </span>
  )
}

/** Whoever listens hears one phrase, not a word at a time. */
function Spoken({ content }: { readonly content: ReactNode }) {
  const text = extractPlainText(content)
  // With an icon or a group there is no plain text to stand in, so the pieces themselves stay
  // readable. Otherwise the text is given once and the pieces are hidden from assistive
  // technology.
  if (text === null) return toUnits(content)
  return (
    <>
      <span className="sr-only select-none">{text}</span>
      <span aria-hidden>{toUnits(content)}</span>
    </>
  )
}

/** The phrase with each of its pieces in an element of its own, numbered through. */
function toUnits(content: ReactNode): ReactNode {
  // Shared by the whole walk, so the numbers run on through fragments and groups, and start at 0
  // in each call.
  let count = 0
  const unit = (piece: ReactNode, kind: "word" | "element") => {
    const index = count++
    return (
      <span
        key={index}
        data-unit-kind={kind}
        className="sivo-per-word-crossfade-unit"
        style={{ "--sivo-per-word-index": index } as CSSProperties}
      >
        {piece}
      </span>
    )
  }
  /** A row takes each of its children apart: the words of a text stay together in one. */
  const visitInGroup = (node: ReactNode): ReactNode =>
    typeof node === "string" ? <span className="min-w-0">{visit(node)}</span> : visit(node)
  const visit = (node: ReactNode): ReactNode => {
    if (typeof node === "string") {
      const runs = splitDirections(node)
      return runs.map((run) => {
        // Matches only a run that is a single word with punctuation after it: "Nora؟" gives the
        // word "Nora", the mark "؟" and an empty space. A run such as "Still up, " has white space
        // inside and does not match.
        const [, word, mark, space] = /^(\S*[\p{L}\p{N}])(\p{P}+)(\s*)$/u.exec(run) ?? []
        // A name in a phrase of the other direction: the mark after it belongs to the phrase.
        if (runs.length > 1 && word) {
          const name = (
            <>
              <bdi>{word}</bdi>
              {mark}
            </>
          )
          return [unit(name, "word"), space]
        }
        // White space stays between the units and is not numbered. Each run of several holds at
        // least one word, so `count` differs from run to run and can serve as key.
        return (
          <bdi key={count}>
            {splitWords(run).map((part) => (isSpace(part) ? part : unit(part, "word")))}
          </bdi>
        )
      })
    }
    if (typeof node === "number") return unit(node, "word")
    // Lists, null and booleans end up here. `Children.map` returns null for null, which ends the
    // recursion.
    if (!isValidElement(node)) return Children.map(node, visit)
    const { type, key, props } = node as ReactElement<{ readonly children?: ReactNode }>
    if (type === Fragment) return <Fragment key={key}>{visit(props.children)}</Fragment>
    // Any other element moves as one piece, however many words are in it. `countUnits` has to
    // follow the same rules, as it decides whether there is anything to wait for.
    if (type !== SivoPerWordCrossfadeGroup) return unit(node, "element")
    const group = props.children as ReactElement<{ readonly children?: ReactNode }>
    // The group component itself drops out. Its one child keeps its type and props and gets no
    // number, while its children are numbered one by one.
    return cloneElement(group, { key }, Children.map(group.props.children, visitInGroup))
  }
  return visit(content)
}

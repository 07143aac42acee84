/** A place in the text of the page, in UTF-16 units. */
export interface TextPoint {
  readonly node: Text
  readonly offset: number
}

interface FadingRange {
  range: StaticRange
  readonly startedAt: number
  step: number
}

const FADE_MS = 480
/** What comes so close together fades as one: each range costs the browser something in every frame. */
const TOGETHER_MS = 40
/** From nearly unseen to nearly there. `streaming.css` has the look of each. */
const FADE_STEP_NAMES = [1, 2, 3, 4, 5, 6].map((step) => `markdown-fade-${step}`)

let steps: readonly Highlight[] | null = null
let fading: readonly FadingRange[] = []
let pendingFrame: number | null = null

/** Lets text that is new on the page appear softly. No element changes for it: ranges go from highlight to highlight. */
export function fadeIn(range: StaticRange, now = performance.now()): void {
  const [first] = registeredSteps() ?? []
  if (!first) return
  const last = fading.at(-1)
  if (last?.step === 0 && now - last.startedAt < TOGETHER_MS && isContinuedBy(last.range, range)) {
    const { startContainer, startOffset } = last.range
    const { endContainer, endOffset } = range
    first.delete(last.range)
    last.range = new StaticRange({ startContainer, startOffset, endContainer, endOffset })
    first.add(last.range)
  } else {
    first.add(range)
    fading = [...fading, { range, startedAt: now, step: 0 }]
  }
  pendingFrame ??= requestAnimationFrame(advance)
}

const isContinuedBy = (range: StaticRange, next: StaticRange): boolean =>
  range.endContainer === next.startContainer && range.endOffset === next.startOffset

/** One highlight for each step. Null where the browser has none. */
export function registeredSteps(): readonly Highlight[] | null {
  if (typeof Highlight === "undefined") return null
  steps ??= FADE_STEP_NAMES.map(() => new Highlight())
  for (const [step, name] of FADE_STEP_NAMES.entries()) {
    if (CSS.highlights.get(name) !== steps[step]) CSS.highlights.set(name, steps[step]!)
  }
  return steps
}

export function advance(now: number): void {
  pendingFrame = null
  const known = registeredSteps()
  if (!known) return
  fading = fading.filter((entry) => {
    const { range, startedAt } = entry
    const step = Math.max(0, Math.floor(((now - startedAt) / FADE_MS) * known.length))
    if (step === entry.step) return true
    known[entry.step]!.delete(range)
    known[step]?.add(range)
    entry.step = step
    return step < known.length
  })
  if (fading.length > 0) pendingFrame = requestAnimationFrame(advance)
}

/** What has come to a text between two ends of it. Null where it was drawn anew. */
export function appendedRange(
  root: Node,
  from: TextPoint | null,
  to: TextPoint | null
): StaticRange | null {
  if (!from || !to || !root.contains(from.node) || from.offset > from.node.length) return null
  const isAfter =
    from.node === to.node
      ? to.offset > from.offset
      : (from.node.compareDocumentPosition(to.node) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0
  if (!isAfter) return null
  return new StaticRange({
    startContainer: from.node,
    startOffset: from.offset,
    endContainer: to.node,
    endOffset: to.offset
  })
}

/** Where the text in an element ends. */
export function textEndIn(element: Node): TextPoint | null {
  for (let child = element.lastChild; child; child = child.previousSibling) {
    if (child instanceof Text) {
      if (child.length > 0) return { node: child, offset: child.length }
      continue
    }
    const inside = textEndIn(child)
    if (inside) return inside
  }
  return null
}

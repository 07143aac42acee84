/*
 * Paints a sequence diagram from measured parts in one pass over its events. A running height
 * moves down with each event, while SVG text gathers in layers that are joined at the end.
 * Messages, notes and frames report how far they reach sideways, which widens the enclosing frame
 * and the drawing. Participants' lines come last, because only then is it known where they start,
 * stop and are interrupted by text. Zero is the foot of the heads at the top, so those heads have
 * negative heights.
 */
import type { Size } from "../../graph/Graph.ts"
import { readShapeStyle } from "../../source/readShapeStyle.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderEdgeMarker } from "../../svg/renderEdgeMarker.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { renderHead } from "./renderHead.ts"
import type { Message, MessageEnd, Note, Participant, SequenceDiagram } from "./SequenceDiagram.ts"

/**
 * Names, heads and middles share the index of participants, called a column below; texts follow
 * the diagram's events instead.
 */
export interface SequenceParts {
  readonly diagram: SequenceDiagram
  readonly participants: readonly Participant[]
  /** The index of each participant. */
  readonly columns: ReadonlyMap<string, number>
  readonly names: readonly MeasuredLabel[]
  readonly heads: readonly Size[]
  /** The text of each event. */
  readonly texts: readonly (MeasuredLabel | undefined)[]
  /** Where each participant's line runs. */
  readonly middles: readonly number[]
  readonly measure: (text: string) => MeasuredLabel
}

/**
 * Left and right grow while the frame is open, and its box is drawn when it closes.
 */
interface Frame {
  readonly word: string
  readonly text: MeasuredLabel
  readonly top: number
  readonly parts: { readonly y: number; readonly text: MeasuredLabel }[]
  left: number
  right: number
}

const barWidth = 10
const rowGap = 14
const framePadding = 12

/** Goes through the events from top to bottom and draws each where it happens. */
export class SequencePainter {
  readonly #parts: SequenceParts
  /**
   * Where the next event starts. After a message it is already a rowGap below the arrow.
   */
  #y = 0
  #left = 0
  #right = 0
  /** Behind the lines, behind the messages, and in front. */
  #ground = ""
  #bars = ""
  #front = ""
  /**
   * A stack with the innermost open frame last.
   */
  readonly #frames: Frame[] = []
  /** Where the bars of each participant began that are open. */
  readonly #open: number[][]
  /** Where each line begins and ends. */
  readonly #starts: (number | undefined)[]
  readonly #ends: (number | undefined)[]
  /** Where texts lie over each line, which stops there. */
  readonly #gaps: { readonly top: number; readonly bottom: number }[][]
  /**
   * Columns whose creation or end has been announced and waits for the message that carries it
   * out.
   */
  readonly #created = new Set<number>()
  readonly #destroyed = new Set<number>()

  constructor(parts: SequenceParts) {
    this.#parts = parts
    const { participants, heads, middles } = parts
    this.#open = participants.map(() => [])
    this.#starts = participants.map(() => undefined)
    this.#ends = participants.map(() => undefined)
    this.#gaps = participants.map(() => [])
    for (const [index, { width }] of heads.entries()) this.#reach(middles[index]!, width / 2)
  }

  paint() {
    const { diagram, participants, names, heads, middles, texts } = this.#parts
    // These get their head beside the message that creates them, so the row at the top must leave
    // them out.
    const createdLater = new Set(
      diagram.events.flatMap((event) =>
        event.type === "create" ? this.#column(event.participant) : []
      )
    )
    const headHeight = heads.reduce((most, { height }) => Math.max(most, height), 0)
    const groupHead = this.#measureGroups()
    for (const [index, participant] of participants.entries()) {
      if (createdLater.has(index)) continue
      this.#front += renderHead(participant, names[index]!, middles[index]!, 0)
      this.#starts[index] = 0
    }
    this.#y = rowGap
    for (const [index, event] of diagram.events.entries()) {
      const text = texts[index]
      switch (event.type) {
        case "message":
          this.#paintMessage(event, text!)
          break
        case "note":
          this.#paintNote(event, text!)
          break
        case "activate":
          // Going back by rowGap puts the bar's start at the arrow just painted. Before any
          // message this gives 14 - 14 = 0, the top of the line.
          this.#open[this.#column(event.participant)]!.push(this.#y - rowGap)
          break
        case "deactivate":
          this.#closeBar(this.#column(event.participant), this.#y - rowGap)
          break
        case "create":
          this.#created.add(this.#column(event.participant))
          break
        case "destroy":
          this.#destroyed.add(this.#column(event.participant))
          break
        case "open":
          this.#openFrame(event.word, text!)
          break
        case "part":
          // The dividing line belongs at the height before the caption's room is added, so it is
          // noted first.
          this.#frames.at(-1)?.parts.push({ y: this.#y, text: text! })
          this.#y += Math.max(text!.height, 8) + rowGap
          break
        case "close":
          this.#closeFrame()
      }
    }
    const foot = this.#y + rowGap / 2
    let lines = ""
    for (const [index, x] of middles.entries()) {
      // Bars that were never deactivated run down to the foot.
      while (this.#open[index]!.length > 0) this.#closeBar(index, foot)
      const end = this.#ends[index] ?? foot
      lines += this.#drawLine(index, this.#starts[index] ?? 0, end)
      // A participant that was destroyed has an end and gets no second head.
      if (diagram.repeatsHeads && this.#ends[index] === undefined) {
        this.#front += renderHead(
          participants[index]!,
          names[index]!,
          x,
          foot + heads[index]!.height
        )
      }
    }
    const bottom = foot + (diagram.repeatsHeads ? headHeight : 0)
    const groups = this.#paintGroups(-headHeight - groupHead, bottom)
    // Boxes reach 10 beyond their heads, 4 above and 8 below. This padding leaves 12, 6 and 12, so
    // they stay inside the picture.
    const groupRoom = groups ? framePadding : 0
    return {
      body:
        `${groups}${this.#ground}<path d="${lines}" fill="none" stroke="var(--_b)"/>` +
        `${this.#bars}${this.#front}`,
      left: Math.floor(this.#left - groupRoom),
      top: Math.floor(-headHeight - groupHead - groupRoom / 2),
      right: Math.ceil(this.#right + groupRoom),
      bottom: Math.ceil(bottom + groupRoom)
    }
  }

  #column(id: string): number {
    return this.#parts.columns.get(id)!
  }

  /** What is drawn here widens the drawing and the frames around it. */
  #reach(x: number, half: number): void {
    this.#left = Math.min(this.#left, x - half)
    this.#right = Math.max(this.#right, x + half)
    const frame = this.#frames.at(-1)
    if (!frame) return
    frame.left = Math.min(frame.left, x - half)
    frame.right = Math.max(frame.right, x + half)
  }

  /** Participants' lines stop where a text stands, given by its top left corner. */
  #clear({ width, height }: MeasuredLabel, left: number, top: number): void {
    if (width === 0) return
    for (const [column, x] of this.#parts.middles.entries()) {
      // The margin of 2 also stops lines that would just brush the letters: a text from 100 to 140
      // interrupts lines between 98 and 142.
      if (x > left - 2 && x < left + width + 2) {
        this.#gaps[column]!.push({ top, bottom: top + height })
      }
    }
  }

  /**
   * Walks the gaps from the top and draws what lies between them. Taking the larger bottom joins
   * gaps that overlap: from 0 to 100 with gaps 20 to 30 and 25 to 40, it draws 0 to 20 and 40 to
   * 100.
   */
  #drawLine(column: number, start: number, end: number): string {
    const x = n(this.#parts.middles[column]!)
    let line = ""
    let from = start
    for (const { top, bottom } of this.#gaps[column]!.toSorted((a, b) => a.top - b.top)) {
      if (top > from) line += `M${x} ${n(from)}V${n(Math.min(top, end))}`
      from = Math.max(from, bottom)
    }
    return from < end ? `${line}M${x} ${n(from)}V${n(end)}` : line
  }

  /** Where a message meets a participant's line, or the bar on it. */
  #edgeOf(column: number, towards: number): number {
    const depth = this.#open[column]!.length
    const x = this.#parts.middles[column]!
    if (depth === 0) return x
    const shift = ((depth - 1) * barWidth) / 2
    return x + shift + (towards * barWidth) / 2
  }

  #paintMessage(message: Message, text: MeasuredLabel): void {
    const { middles, heads, names, participants } = this.#parts
    const [from, to] = [this.#column(message.from), this.#column(message.to)]
    if (from === to) {
      this.#paintLoop(message, from, text)
      return
    }
    const sign = to > from ? 1 : -1
    // Delete tells whether the participant was waiting to be created, and makes sure that later
    // messages treat it as an ordinary one.
    const isNew = this.#created.delete(to)
    const start = this.#edgeOf(from, sign)
    const head = heads[to]!
    // A new participant is met at the near side of its head, as its line begins below that.
    const end = isNew ? middles[to]! - (sign * head.width) / 2 : this.#edgeOf(to, -sign)
    // The head of a new participant is centred on the arrow, so its upper half needs room as well
    // as the text. With a text of 16 and a head of 40, the arrow runs 20 + 4 = 24 below the
    // current height.
    const y = this.#y + Math.max(text.height, isNew ? head.height / 2 : 0) + 4
    this.#front += renderLabel(text, (start + end) / 2, y - 4 - text.height / 2)
    this.#clear(text, (start + end - text.width) / 2, y - 4 - text.height)
    this.#front += this.#renderArrow(message, `M${n(start)} ${n(y)}H`, start, end, y, sign)
    // Comes after the arrow so that the plate covers the start of its line.
    this.#front += this.#renderNumber(message, start, y)
    this.#reach(start, 8)
    this.#reach(end, 8)
    this.#y = y + rowGap
    if (isNew) {
      this.#front += renderHead(participants[to]!, names[to]!, middles[to]!, y + head.height / 2)
      this.#starts[to] = y + head.height / 2
      this.#y = y + head.height / 2 + rowGap
    }
    // Runs after the height has moved on, since endLine may push it further down to make room for
    // the cross.
    for (const column of [from, to])
      if (this.#destroyed.delete(column)) this.#endLine(column, y + 18)
  }

  #paintLoop(message: Message, column: number, text: MeasuredLabel): void {
    const start = this.#edgeOf(column, 1)
    const top = this.#y + text.height + 4
    const bottom = top + 18
    this.#front += renderLeftAlignedLabel(text, start + 8, this.#y)
    this.#clear(text, start + 8, this.#y)
    // The run of 26 and the corner of 6 give the 32 used for the reach, and 6 + 6 + 6 gives the 18
    // between top and bottom. The closing H is left open for renderArrow to complete.
    const path = `M${n(start)} ${n(top)}h26a6 6 0 0 1 6 6v6a6 6 0 0 1 -6 6H`
    this.#front += this.#renderArrow(message, path, start + 32, start, bottom, -1)
    this.#front += this.#renderNumber(message, start, top)
    this.#reach(start, 8)
    this.#reach(start + 8 + text.width / 2, text.width / 2 + 4)
    this.#reach(start + 32, 4)
    this.#y = bottom + rowGap
  }

  /** A line that its path begins and that runs level to its end. */
  #renderArrow(
    message: Message,
    path: string,
    start: number,
    end: number,
    y: number,
    sign: number
  ): string {
    const color = "var(--_l)"
    // The line stops 7 short of an arrowhead: with an end at 200 and sign 1, it runs to 193.
    const room = message.end === "arrow" ? 7 : 0
    const from = message.start === "arrow" ? path.replace(/^M\S+/, `M${n(start + sign * 7)}`) : path
    const dashes = message.isDotted ? ' stroke-dasharray="4 4"' : ""
    const back =
      message.start === "arrow" ? renderEdgeMarker("arrow_point", start, y, -sign, 0, color) : ""
    return (
      `<path d="${from}${n(end - sign * room)}" fill="none" stroke="${color}" stroke-width="1.25"${dashes}/>` +
      `<g stroke="${color}" stroke-width="1.25" fill="none">${renderEnd(message.end, end, y, sign)}${back}</g>`
    )
  }

  #renderNumber({ number }: Message, x: number, y: number): string {
    if (number === undefined) return ""
    const text = this.#parts.measure(String(number))
    // At least 9, half the plate's height, so short numbers sit in a circle and longer ones in a
    // pill. A text 20 wide gives a plate of 28.
    const half = Math.max(9, text.width / 2 + 4)
    const plate = `x="${n(x - half)}" y="${n(y - 9)}" width="${n(2 * half)}" height="18" rx="9"`
    return `<rect ${plate} fill="var(--_l)"/>${renderLabel(text, x, y, ' fill="var(--_g)"')}`
  }

  #paintNote({ side, participants }: Note, text: MeasuredLabel): void {
    const { middles } = this.#parts
    const places = participants.map((id) => middles[this.#column(id)]!)
    const [first, last] = [Math.min(...places), Math.max(...places)]
    let width = text.width + 20
    let x = (first + last) / 2
    if (side === "left") x = first - 12 - width / 2
    else if (side === "right") x = last + 12 + width / 2
    else if (first !== last) width = Math.max(width, last - first + 40)
    const height = text.height + 12
    const corner = `x="${n(x - width / 2)}" y="${n(this.#y)}"`
    this.#front +=
      `<rect class="tavrin-note" ${corner} width="${n(width)}" height="${n(height)}" rx="3"` +
      ` fill="var(--_a)" stroke="var(--_b)"/>${renderLabel(text, x, this.#y + height / 2)}`
    this.#reach(x, width / 2)
    this.#y += height + rowGap
  }

  #closeBar(column: number, end: number): void {
    // Popping first leaves the number of bars around this one, which sets its shift. Without an
    // open bar nothing is drawn.
    const start = this.#open[column]!.pop()
    if (start === undefined) return
    const shift = (this.#open[column]!.length * barWidth) / 2
    const x = this.#parts.middles[column]! - barWidth / 2 + shift
    // A bar that closes where it opened still gets a height of 6 and can be seen.
    const size = `width="${barWidth}" height="${n(Math.max(end - start, 6))}"`
    // Inner bars close first and lie on top.
    this.#bars =
      `<rect x="${n(x)}" y="${n(start)}" ${size} rx="1.5" fill="var(--_n)" stroke="var(--_l)"/>` +
      this.#bars
  }

  #endLine(column: number, y: number): void {
    this.#y = Math.max(this.#y, y + rowGap)
    const x = this.#parts.middles[column]!
    // Bars must not run on past the cross, so all that are still open end with the line.
    while (this.#open[column]!.length > 0) this.#closeBar(column, y)
    this.#ends[column] = y
    const cross = `M${n(x - 7)} ${n(y - 7)}l14 14M${n(x + 7)} ${n(y - 7)}l-14 14`
    this.#front += `<path d="${cross}" stroke="var(--_l)" stroke-width="1.75"/>`
  }

  #openFrame(word: string, text: MeasuredLabel): void {
    // Reversed limits, so that the first reach sets both sides. If they are still reversed at
    // closing, nothing was drawn inside.
    const limits = { left: Number.POSITIVE_INFINITY, right: Number.NEGATIVE_INFINITY }
    this.#frames.push({ word, text, top: this.#y, parts: [], ...limits })
    // A "rect" shows no caption, so it takes no room for one.
    this.#y += (word === "rect" ? 0 : Math.max(text.height, 18)) + rowGap
  }

  #closeFrame(): void {
    const frame = this.#frames.pop()
    if (!frame) return
    const { middles, measure } = this.#parts
    // A frame without messages stands around everything.
    if (frame.left > frame.right)
      Object.assign(frame, { left: middles[0] ?? 0, right: middles.at(-1) ?? 0 })
    const word = measure(frame.word)
    const textWidth = frame.parts.reduce(
      (most, { text }) => Math.max(most, text.width),
      frame.text.width
    )
    const left = frame.left - framePadding
    // The caption starts word.width + 30 from the left, so the 48 leaves 18 free after the widest
    // text.
    const right = Math.max(frame.right + framePadding, left + word.width + textWidth + 48)
    const bottom = this.#y
    this.#reach((left + right) / 2, (right - left) / 2)
    this.#y += rowGap
    const box = `x="${n(left)}" y="${n(frame.top)}" width="${n(right - left)}" height="${n(bottom - frame.top)}"`
    if (frame.word === "rect") {
      // Inner frames close first. Putting each later one in front of the string paints it earlier,
      // so an outer ground does not cover an inner one.
      this.#ground = `<rect ${box} rx="4" fill="var(--_a)"${readFill(frame.text)}/>${this.#ground}`
      return
    }
    const tab = `M${n(left)} ${n(frame.top)}h${n(word.width + 20)}v12l-7 7H${n(left)}Z`
    // Also interrupts the participants' lines behind the caption; they are drawn after all frames
    // have closed, so this is in time.
    const caption = (text: MeasuredLabel, top: number, indent: number) => {
      this.#clear(text, left + indent, top)
      return renderLeftAlignedLabel(text, left + indent, top, ' fill="var(--_m)"')
    }
    this.#front +=
      `<rect ${box} rx="3" fill="none" stroke="var(--_b)"/>` +
      `<path d="${tab}" fill="var(--_a)" stroke="var(--_b)"/>` +
      renderLabel(word, left + 8 + word.width / 2, frame.top + 9.5, ' font-weight="640"') +
      caption(frame.text, frame.top + 2, word.width + 30) +
      frame.parts
        .map(({ y, text }) => {
          const line = `M${n(left)} ${n(y)}H${n(right)}`
          return `<path d="${line}" stroke="var(--_b)" stroke-dasharray="4 4"/>${caption(text, y + 3, 12)}`
        })
        .join("")
  }

  /** The room for the titles of the boxes around participants. */
  #measureGroups(): number {
    const { diagram, measure } = this.#parts
    // One height for all boxes, taken from the tallest title plus 8, or 0 where none has a title.
    return diagram.groups.reduce(
      (most, { title }) => Math.max(most, title ? measure(title).height + 8 : 0),
      0
    )
  }

  #paintGroups(top: number, bottom: number): string {
    const { diagram, participants, middles, heads, measure } = this.#parts
    return diagram.groups
      .map(({ title, color }, group) => {
        const columns = [...participants.keys()].filter(
          (index) => participants[index]!.group === group
        )
        // A box without participants has no sides to take a width from and is left out.
        if (columns.length === 0) return ""
        const left =
          Math.min(...columns.map((index) => middles[index]! - heads[index]!.width / 2)) - 10
        const right =
          Math.max(...columns.map((index) => middles[index]! + heads[index]!.width / 2)) + 10
        const box = `x="${n(left)}" y="${n(top - 4)}" width="${n(right - left)}" height="${n(bottom - top + 12)}"`
        const look = color ? readTint(color) : ""
        const label = measure(title)
        const text = renderLabel(
          label,
          (left + right) / 2,
          top + label.height / 2,
          ' fill="var(--_m)"'
        )
        return `<rect ${box} rx="5" fill="var(--_a)" stroke="var(--_b)"${look}/>${text}`
      })
      .join("")
  }
}

/**
 * An open end is two strokes drawn here, from 9 behind the tip and 5 to either side. The others go
 * to renderEdgeMarker, with an empty kind for "none".
 */
function renderEnd(end: MessageEnd, x: number, y: number, sign: number): string {
  if (end === "open")
    return `<path d="M${n(x - sign * 9)} ${n(y - 5)}L${n(x)} ${n(y)}L${n(x - sign * 9)} ${n(y + 5)}"/>`
  const kind = end === "arrow" ? "arrow_point" : end === "cross" ? "arrow_cross" : ""
  return renderEdgeMarker(kind, x, y, sign, 0, "var(--_l)")
}

/** A frame "rect" has a colour in place of a text. */
const readFill = ({ lines }: MeasuredLabel): string =>
  readTint(lines.map((runs) => runs.map(({ text }) => text).join("")).join(" "))

/** A colour as a ground. Only some of it, so that the theme's own letters can be read there. */
function readTint(color: string): string {
  // The colour is read as if it were a written fill style. If that yields an empty result, no
  // opacity is added either and the box keeps its default look.
  const { shape } = readShapeStyle(`fill:${color}`)
  return shape && ` fill-opacity="0.3"${shape}`
}

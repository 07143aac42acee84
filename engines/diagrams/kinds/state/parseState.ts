/*
 * Reads a state diagram line by line into states, composite states, transitions, notes and styles.
 * A stack of open composites tells where a new state belongs, and parents are indexes into
 * `composites`, so that list only grows and keeps its order. Names become states on first use,
 * wherever they appear. Those that turn out to be composites are taken out of the states again
 * once all lines are read.
 */
import type { Direction } from "../../graph/Graph.ts"
import { limits, tooDeep } from "../../limits.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readDirection } from "../../source/readDirection.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import { StyleBook } from "../../source/StyleBook.ts"

export type StateKind = "state" | "start" | "end" | "choice" | "fork" | "join" | "history"

/**
 * `kind` may be set by a later declaration, but `parent` is fixed, so moving a state into a region
 * replaces the object.
 */
export interface State {
  readonly id: string
  kind: StateKind
  /** What stands in place of the id. */
  readonly descriptions: string[]
  /** The index of the composite state that holds it, or -1. */
  readonly parent: number
}

export interface CompositeState {
  readonly id: string
  title: string
  readonly parent: number
  direction: Direction | undefined
  /** One of several parts that run side by side. */
  readonly isRegion: boolean
}

export interface Transition {
  readonly from: string
  readonly to: string
  readonly label: string
}

export interface StateNote {
  readonly target: string
  readonly side: "left" | "right"
  readonly text: string
}

export interface StateDiagram extends DiagramTexts {
  readonly direction: Direction
  readonly states: ReadonlyMap<string, State>
  readonly composites: readonly CompositeState[]
  readonly transitions: readonly Transition[]
  readonly notes: readonly StateNote[]
  readonly styles: StyleBook
}

/**
 * "A-->B:::hot: go" gives "A", "B:::hot" and "go". The class stays on the name until `#take`
 * splits it off.
 */
const transition = /^((?:(?!-->)\S)+)\s*-->\s*([^\s:]+(?::::?\w+)?|\[\*\])\s*(?::\s*(.*))?$/
const declaration =
  /^state\s+(?:"([^"]*)"\s+as\s+)?([^\s{<[]+)\s*(?:(?:<<|\[\[)(fork|join|choice)(?:>>|\]\]))?\s*(\{)?$/
/**
 * The lookahead leaves "A:::hot" alone, which gives a class and not a description.
 */
const description = /^([^\s:]+)\s*:(?!::)\s*(.*)$/
const note = /^note\s+(left|right)\s+of\s+(\S+?)\s*(?::\s*(.*))?$/
/** Here, comments may follow on what a line says. */
const lateComment = /[^\S\n]%%.*$/gm
const ignored = /^(?:hide empty description|(?:scale|click)\s.*)$/

export function parseState(source: PreparedSource): StateDiagram {
  const { rest, texts } = readTexts(source)
  const reader = new StateReader(readSourceLines(rest.replaceAll(lateComment, "")).slice(1))
  // Has to run before the fields are taken out, as `direction` is a plain value and would
  // otherwise still be "TB".
  reader.read()
  const { direction, states, composites, transitions, notes, styles } = reader
  return {
    ...texts(),
    direction,
    states,
    composites,
    transitions,
    notes,
    styles
  }
}

class StateReader {
  direction: Direction = "TB"
  readonly states = new Map<string, State>()
  readonly composites: CompositeState[] = []
  readonly transitions: Transition[] = []
  readonly notes: StateNote[] = []
  readonly styles = new StyleBook()
  /**
   * A transition may name a composite before or after its block, which makes a plain state of the
   * same id. These ids are remembered so that `read` can delete such states at the end.
   */
  readonly #compositeIds = new Set<string>()
  readonly #lines: readonly SourceLine[]
  /** Composite states that are open, with the line where each began. */
  readonly #open: { readonly index: number; readonly line: SourceLine }[] = []
  #at = 0

  constructor(lines: readonly SourceLine[]) {
    this.#lines = lines
  }

  read(): void {
    // The position is a field because `#readNote` moves it past the lines it has used up.
    for (; this.#at < this.#lines.length; this.#at++) this.#readLine(this.#lines[this.#at]!)
    const open = this.#open.at(-1)
    if (open) throw errorAt(open.line, 'This state has no closing "}".')
    for (const id of this.#compositeIds) this.states.delete(id)
  }

  get #parent(): number {
    return this.#open.at(-1)?.index ?? -1
  }

  #readLine(line: SourceLine): void {
    const { text } = line
    if (ignored.test(text) || this.styles.read(text)) return
    const way = readDirection(text)
    const noted = note.exec(text)
    const declared = declaration.exec(text)
    const moved = transition.exec(text)
    const described = description.exec(text)
    // The order decides where forms overlap: "A-->B: go" also fits `description`, with "A-->B" as
    // the name, so transitions come first. A single word is tried last since nearly anything
    // without blanks fits it.
    if (text === "}") this.#close(line)
    else if (text === "--") this.#startRegion(line)
    else if (way) this.#setDirection(way)
    else if (noted) this.#readNote(noted, line)
    else if (declared) this.#declare(declared, line)
    else if (moved) {
      const [, from, to, label = ""] = moved
      // Before the arrow `[*]` is a start, behind it an end.
      const ends = { from: this.#take(from!, "start"), to: this.#take(to!, "end") }
      this.transitions.push({ ...ends, label })
    } else if (described) {
      const id = this.#take(described[1]!, "start")
      this.states.get(id)?.descriptions.push(described[2]!)
    } else if (/^\S+$/.test(text)) this.#take(text, "start")
    else throw errorAt(line, "This is neither a state nor a transition.")
  }

  /** The state of a name, made when it is new. `[*]` is the start or the end of what is around it. */
  #take(name: string, role: "start" | "end"): string {
    const [plain = "", ...classes] = name.split(":::")
    const isMark = plain === "[*]"
    const isHistory = /^\[H\*?\]$/.test(plain)
    // The parent's index makes marks differ from one composite to the next: "[*]start-1" is the
    // outermost start, "[*]end2" the end within composite 2.
    const id = isMark || isHistory ? `${plain}${role}${this.#parent}` : plain
    if (!this.states.has(id)) {
      const kind = isMark ? role : isHistory ? "history" : "state"
      // The place of first use settles the parent; later mentions elsewhere do not move the state.
      this.states.set(id, { id, kind, descriptions: [], parent: this.#parent })
    }
    for (const found of classes) this.styles.addClass(id, found)
    return id
  }

  #declare([, title, id, kind, opens]: RegExpExecArray, line: SourceLine): void {
    if (opens) {
      this.#openComposite({ id: id!, title: title ?? id!, isRegion: false }, line)
      this.#compositeIds.add(id!)
      return
    }
    // A title becomes a description, and the first description is shown in place of the id.
    const state = this.states.get(this.#take(id!, "start"))!
    if (title !== undefined) state.descriptions.push(title)
    if (kind) state.kind = kind as StateKind
  }

  #openComposite(state: Pick<CompositeState, "id" | "title" | "isRegion">, line: SourceLine): void {
    if (this.#open.length >= limits.depth) throw errorAt(line, tooDeep)
    // `push` returns the new length, so the index is one less. The parent is read before this
    // composite goes on the stack, or it would be its own.
    const index = this.composites.push({ ...state, parent: this.#parent, direction: undefined })
    this.#open.push({ index: index - 1, line })
  }

  #close(line: SourceLine): void {
    const closed = this.#open.pop()
    if (!closed) throw errorAt(line, 'This "}" closes no state.')
    // A region has no brace of its own, so one "}" closes both the region and the state around it.
    if (this.composites[closed.index]!.isRegion) this.#open.pop()
  }

  /** The first of these lines also says that what stands before it is a region. */
  #startRegion(line: SourceLine): void {
    const open = this.#open.at(-1)
    if (!open) throw errorAt(line, 'Only inside of a state "--" parts what runs side by side.')
    const current = this.composites[open.index]!
    if (current.isRegion) {
      // Closing the region before it makes the new one its sibling, not its child.
      this.#open.pop()
    } else {
      const first = this.composites.length
      const region = { id: `${current.id}--0`, title: "", parent: open.index, isRegion: true }
      // The first region takes over the direction that was set before the "--"; later ones begin
      // without one.
      this.composites.push({ ...region, direction: current.direction })
      // What was read so far sits directly in the composite and moves into the new region. If that
      // composite is 0 and the region 1, its states go from parent 0 to 1. Setting a key that
      // exists keeps its place in the map.
      for (const [id, state] of this.states) {
        if (state.parent === open.index) this.states.set(id, { ...state, parent: first })
      }
      for (const [index, { parent, ...inner }] of this.composites.entries()) {
        // The new region also has this parent and must not become its own.
        if (parent === open.index && index !== first) {
          this.composites[index] = { ...inner, parent: first }
        }
      }
    }
    // The growing length keeps ids apart: after "A" at index 0 and "A--0" at 1, the second region
    // is "A--2" and a third "A--2--3".
    const id = `${current.id}--${this.composites.length}`
    this.#openComposite({ id, title: "", isRegion: true }, line)
  }

  #setDirection(direction: Direction): void {
    const open = this.#open.at(-1)
    if (open) this.composites[open.index]!.direction = direction
    else this.direction = direction
  }

  #readNote([, side, target, inline]: RegExpExecArray, line: SourceLine): void {
    let text = inline
    if (text === undefined) {
      const end = this.#lines.findIndex((other, at) => at > this.#at && other.text === "end note")
      if (end < 0) throw errorAt(line, 'This note has no "end note".')
      text = this.#lines
        .slice(this.#at + 1, end)
        .map((other) => other.text)
        .join("<br/>")
      this.#at = end
    }
    this.notes.push({ target: this.#take(target!, "start"), side: side as "left" | "right", text })
  }
}

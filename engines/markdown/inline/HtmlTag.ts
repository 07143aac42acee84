import type { Undecided } from "./undecided.ts"

/** Reads what may be an HTML tag from after its "<". It can go on where the text so far ends. */
export class HtmlTag implements Undecided {
  #place: Place = "<"

  get isComplete(): boolean {
    return this.#place === "tag"
  }

  get isDecided(): boolean {
    return this.#place === "tag" || this.#place === "text"
  }

  /** Reads on at `startIndex`. Gives the index after the tag, or after what shows that it is none. */
  read(text: string, startIndex: number): number {
    let index = startIndex
    for (; index < text.length && !this.isDecided; index++) {
      const character = text.charAt(index)
      const step = steps[this.#place].find(([pattern]) => pattern.test(character))
      this.#place = step ? step[1] : "text"
    }
    return index
  }

  test(text: string): boolean {
    this.read(text, 0)
    return this.isDecided
  }
}

/** What stands before the next character; "tag" and "text" are the outcomes. */
type Place =
  | ("<" | "name" | "space" | "attribute" | "attribute end" | "=" | "/" | "tag" | "text")
  | ("value" | '"' | "'" | "value end" | "</" | "closing name" | "closing end")

type Step = readonly [next: RegExp, place: Place]

const endSteps: readonly Step[] = [
  [/[ \t\n]/, "space"],
  [/\//, "/"],
  [/>/, "tag"]
]

const steps: Readonly<Record<Place, readonly Step[]>> = {
  "<": [
    [/[a-z]/i, "name"],
    [/\//, "</"]
  ],
  name: [[/[a-z\d-]/i, "name"], ...endSteps],
  space: [[/[a-z_:]/i, "attribute"], ...endSteps],
  attribute: [[/[\w.:-]/, "attribute"], [/=/, "="], [/[ \t\n]/, "attribute end"], ...endSteps],
  "attribute end": [
    [/=/, "="],
    [/[ \t\n]/, "attribute end"],
    [/[a-z_:]/i, "attribute"],
    ...endSteps
  ],
  "=": [
    [/[ \t\n]/, "="],
    [/"/, '"'],
    [/'/, "'"],
    [/[^=<>`]/, "value"]
  ],
  value: [[/[^ \t\n"'=<>`]/, "value"], ...endSteps],
  '"': [
    [/"/, "value end"],
    [/[^]/, '"']
  ],
  "'": [
    [/'/, "value end"],
    [/[^]/, "'"]
  ],
  "value end": endSteps,
  "/": [[/>/, "tag"]],
  "</": [[/[a-z]/i, "closing name"]],
  "closing name": [
    [/[a-z\d-]/i, "closing name"],
    [/[ \t\n]/, "closing end"],
    [/>/, "tag"]
  ],
  "closing end": [
    [/[ \t\n]/, "closing end"],
    [/>/, "tag"]
  ],
  tag: [],
  text: []
}

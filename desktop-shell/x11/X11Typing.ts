import { setTimeout as wait } from "node:timers/promises"
import type { XTest } from "x11"
import type { PasteOptions, PasteOutcome, TypingPlace } from "../interface/TypingPlace.ts"
import type { Connection } from "./Connection.ts"
import { findKey, type KeyboardMapping } from "./findKey.ts"
import { isTerminal } from "./isTerminal.ts"
import { loadKeysyms } from "./loadKeysyms.ts"
import { Selection, type SelectionContent } from "./Selection.ts"

/** Somebody may lean on the keyboard. */
const heldKeyLimitMs = 10_000
/** A program that pastes asks for the text after some milliseconds. */
const askLimitMs = 1000
/** Browsers ask a dozen times for one paste, and paste nothing when an answer is missing. */
const lastQuestionMs = 300

interface Place {
  readonly window: number
  /** The window itself, or a part of it. */
  readonly focus: number
}

/** Presses the keys for "paste" in other programs. */
export class X11Typing {
  readonly #connection: Connection
  readonly #clipboard: Selection
  readonly #marked: Selection
  readonly #keyboard: Promise<XTest | null>
  readonly #keysyms = loadKeysyms()
  #last: Promise<unknown> = Promise.resolve()

  constructor(connection: Connection) {
    this.#connection = connection
    this.#clipboard = new Selection(connection, "CLIPBOARD")
    this.#marked = new Selection(connection, "PRIMARY")
    this.#keyboard = new Promise((resolve) =>
      connection.client.require("xtest", (error, keyboard) => resolve(error ? null : keyboard))
    )
  }

  findPlace(): TypingPlace {
    const found = this.#findFocus()
    // A large picture takes some time. Until there is a text, nobody waits for it.
    void this.#clipboard.read()
    return {
      paste: (text, options) =>
        new Promise((resolve, reject) => {
          this.#last = this.#last
            .then(async () => this.#paste(text, options, await found, resolve))
            .catch(reject)
        })
    }
  }

  /** Call it before the app ends. */
  leaveClipboard(): Promise<void> {
    return this.#clipboard.handOver()
  }

  /** Tells the outcome as soon as it is certain, and goes on until the clipboard is as it was. */
  async #paste(
    text: string,
    { isInTerminal = false }: PasteOptions = {},
    place: Place | null,
    tell: (outcome: PasteOutcome) => void
  ): Promise<void> {
    const areKeysFree = await this.#untilNoKeyIsHeld()
    const keyboard = await this.#keyboard
    const now = await this.#findFocus()
    if (place && now?.window !== place.window) {
      tell("elsewhere")
      return
    }
    const names = now ? await this.#connection.read(now.window, "WM_CLASS") : ""
    const isForTerminal = isInTerminal || isTerminal(names.toString().split("\0"))
    const keys = await this.#findKeys(isForTerminal)
    if (!place || !now || !areKeysFree || !keyboard || !keys) {
      this.#clipboard.offer(this.#contentOf(text))
      tell("copied")
      return
    }

    // An editor that loses what is marked no longer replaces it.
    const selections = isForTerminal ? [this.#clipboard, this.#marked] : [this.#clipboard]
    const before = await Promise.all(selections.map((selection) => selection.read()))
    const content = this.#contentOf(isForTerminal ? toOneLine(text) : text)
    const start = performance.now()
    let lastAsked = start
    let isTaken = false
    for (const selection of selections) {
      selection.offer(content, (requestor, form) => {
        // Managers of clipboards ask as well.
        const program = this.#connection.programOf(requestor)
        if (program !== this.#connection.programOf(now.focus)) return
        lastAsked = performance.now()
        if (isTaken || !content.has(form)) return
        isTaken = true
        // By then the window has the text before any later key.
        void this.#connection.heardAll().then(() => tell("pasted"))
      })
    }
    press(keyboard, keys)
    const isWaiting = (): boolean =>
      isTaken
        ? performance.now() - lastAsked < lastQuestionMs
        : performance.now() - start < askLimitMs
    while (this.#clipboard.isOurs && isWaiting()) await wait(10)
    if (!isTaken) tell("copied")
    else {
      selections.forEach((selection, index) => {
        if (selection.isOurs) selection.offer(before[index]!)
      })
    }
  }

  #contentOf(text: string): SelectionContent {
    const forms = ["UTF8_STRING", "text/plain;charset=utf-8"] as const
    return new Map(
      forms.map((name) => {
        const type = this.#connection.atom(name)
        return [type, { type, format: 8, data: Buffer.from(text) }]
      })
    )
  }

  async #findFocus(): Promise<Place | null> {
    const { client, root } = this.#connection
    const focus = await new Promise<number>((resolve) =>
      client.GetInputFocus((error, answer) => resolve(error ? 0 : answer.focus))
    )
    let window = focus
    // 1 stands for whatever lies below the pointer.
    while (window > 1 && window !== root) {
      const state = await this.#connection.read(window, "WM_STATE")
      if (state.length > 0) return { window, focus }
      const inner = window
      window = await new Promise<number>((resolve) =>
        client.QueryTree(inner, (error, answer) => resolve(error ? 0 : answer.parent))
      )
    }
    return null
  }

  /** With a key of the shortcut still down, the program would hear another combination. */
  async #untilNoKeyIsHeld(): Promise<boolean> {
    const deadline = performance.now() + heldKeyLimitMs
    const isHeld = (): Promise<boolean> =>
      new Promise((resolve) =>
        this.#connection.client.QueryKeymap((error, keys) =>
          resolve(!error && keys.some((bits) => bits !== 0))
        )
      )
    while (await isHeld()) {
      if (performance.now() > deadline) return false
      await wait(10)
    }
    return true
  }

  /** The key to hold and the key to press, wherever this keyboard has them. */
  async #findKeys(isForTerminal: boolean): Promise<readonly [number, number] | null> {
    const mapping = await this.#connection.keyboardMapping()
    const keysyms = await this.#keysyms
    const held = keysyms.ofName(isForTerminal ? "Shift_L" : "Control_L")
    const heldIndex = mapping?.keysyms.findIndex((key) => key.includes(held ?? 0)) ?? -1
    if (!mapping || heldIndex === -1) return null
    const layout = await this.#connection.keyboardLayout()
    const key = findKey(isForTerminal ? "Insert" : "V", withLayoutFirst(mapping, layout), keysyms)
    return key && [mapping.firstKeycode + heldIndex, key.keycode]
  }
}

/** Of two layouts the one that types at the moment counts: elsewhere its V may be another letter. */
function withLayoutFirst(
  { firstKeycode, keysyms }: KeyboardMapping,
  layout: number
): KeyboardMapping {
  const first = layout === 1 ? 2 : 0
  return {
    firstKeycode,
    keysyms: keysyms.map((key) => [
      ...key.slice(first, first + 2),
      ...key.slice(2 - first, 4 - first)
    ])
  }
}

function press(keyboard: XTest, [held, key]: readonly [number, number]): void {
  const steps = [
    [2, held],
    [2, key],
    [3, key],
    [3, held]
  ] as const
  for (const [step, keycode] of steps) keyboard.FakeInput(step, keycode, 0, 0, 0, 0)
}

/** A shell runs what stands before a line break, and obeys control characters. */
function toOneLine(text: string): string {
  return text.replaceAll(/[\p{Cc}\u2028\u2029]+/gu, " ").trim()
}

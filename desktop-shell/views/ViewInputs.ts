import type { ViewInput } from "../in-page/views/messages.ts"
import type { MenuRole } from "../interface/Menu.ts"
import type { Clipboard, ClipboardContent } from "../interface/System.ts"
import { ignore } from "../pages/PageTargets.ts"
import type { ShellPage } from "../pages/ShellPage.ts"

type MouseInput = Extract<ViewInput, { kind: "mouse" }>
type KeyInput = Extract<ViewInput, { kind: "key" }>
type Composition = Extract<ViewInput, { kind: "compose" }>

export interface PointerPlace {
  readonly x: number
  readonly y: number
}

export interface ViewInputsOptions {
  readonly page: ShellPage
  /** From the page's pixels to those in which the browser takes the pointer's place. */
  readonly toPicture: <Place extends PointerPlace>(place: Place) => Place
  /** The user's: the browser of a view has one of its own. */
  readonly clipboard: Clipboard
  readonly showCursor: (cursor: string) => void
  /** Where people write in the page, once they do with an input method. */
  readonly showCaret: (x: number, y: number) => void
}

/** Does in a view's page what the user does where it is drawn. */
export class ViewInputs {
  readonly #page: ShellPage
  readonly #toPicture: ViewInputsOptions["toPicture"]
  readonly #clipboard: Clipboard
  readonly #showCursor: ViewInputsOptions["showCursor"]
  readonly #showCaret: ViewInputsOptions["showCaret"]
  #isMoving = false
  #isComposing = false
  #nextMove: MouseInput | null = null
  #cursor = ""
  /** Settles when the clipboard has all that was copied so far: what came last stays there. */
  #copying: Promise<unknown> = Promise.resolve()

  constructor({ page, toPicture, clipboard, showCursor, showCaret }: ViewInputsOptions) {
    this.#page = page
    this.#toPicture = toPicture
    this.#clipboard = clipboard
    this.#showCursor = showCursor
    this.#showCaret = showCaret
  }

  use(input: ViewInput): void {
    if (input.kind === "mouse" && input.type === "mouseMoved") {
      this.#nextMove = input
      if (!this.#isMoving) void this.#move()
      return
    }
    // A press is where the pointer is, so it cannot overtake the way there.
    if (this.#nextMove) void this.#useMouse(this.#nextMove)
    this.#nextMove = null
    switch (input.kind) {
      case "mouse":
        void this.#useMouse(input)
        break
      case "key":
        this.#useKey(input)
        break
      case "compose":
        void this.#compose(input)
        break
      default:
        this.#isComposing = false
        this.#insert(input.text)
    }
  }

  /** What an entry of the menu for texts says. */
  async edit(role: MenuRole): Promise<void> {
    if (role === "paste") {
      const { text } = await this.#clipboard.read()
      if (text) this.#insert(text)
      return
    }
    if (role === "cut" || role === "copy") await this.#copySelection()
    const event = { type: "rawKeyDown" as const, commands: [role] }
    await this.#session?.send("Input.dispatchKeyEvent", event).catch(ignore)
  }

  /** For the user's clipboard. */
  copy(content: ClipboardContent): void {
    if (!content.text && !content.html && !content.png) return
    this.#copying = this.#copying.then(() => this.#clipboard.write(content).catch(ignore))
  }

  get #session() {
    return this.#page.target?.session
  }

  /** A busy page gets the pointer's last place only. */
  async #move(): Promise<void> {
    this.#isMoving = true
    while (this.#nextMove) {
      const move = this.#nextMove
      this.#nextMove = null
      await this.#useMouse(move)
      if (!this.#nextMove) await this.#lookUpCursor(move)
    }
    this.#isMoving = false
  }

  async #useMouse(event: MouseInput): Promise<void> {
    await this.#session?.send("Input.dispatchMouseEvent", this.#toPicture(event)).catch(ignore)
  }

  #useKey(event: KeyInput): void {
    if (event.type !== "keyUp" && isCopy(event)) void this.#copySelection()
    this.#session?.send("Input.dispatchKeyEvent", event).catch(ignore)
  }

  async #compose({ text, selectionStart, selectionEnd }: Composition): Promise<void> {
    const isFirst = !this.#isComposing && text !== ""
    this.#isComposing = text !== ""
    const composition = { text, selectionStart, selectionEnd }
    await this.#session?.send("Input.imeSetComposition", composition).catch(ignore)
    if (!isFirst) return
    const caret = await this.#page.mainFrame?.evaluateInShellWorld(readCaret).catch(ignore)
    if (!Array.isArray(caret)) return
    const [x, y] = caret.map(Number)
    if (Number.isFinite(x) && Number.isFinite(y)) this.#showCaret(x!, y!)
  }

  #insert(text: string): void {
    this.#session?.send("Input.insertText", { text }).catch(ignore)
  }

  /** Asked before the key arrives, since it may cut the text away. */
  async #copySelection(): Promise<void> {
    const selection = await this.#page.mainFrame?.evaluateInShellWorld(readSelection).catch(ignore)
    if (typeof selection === "string") this.copy({ text: selection })
  }

  async #lookUpCursor({ x, y }: MouseInput): Promise<void> {
    const element = `document.elementFromPoint(${x}, ${y}) ?? document.documentElement`
    const value = await this.#page.mainFrame
      ?.evaluateInShellWorld(`getComputedStyle(${element}).cursor`)
      .catch(ignore)
    // Without pictures, whose addresses the window's page would load.
    const cursor = /[a-z-]+$/.exec(String(value))?.[0] ?? "default"
    if (cursor === this.#cursor) return
    this.#cursor = cursor
    this.#showCursor(cursor === "auto" ? "default" : cursor)
  }
}

/** The lower end of the line. Fields keep the place of their caret to themselves. */
const readCaret = `(() => {
  const field = document.activeElement
  const selection = getSelection()
  const hasOwnCaret = selection.rangeCount > 0 && !field?.matches("input, textarea, iframe")
  const place = hasOwnCaret ? selection.getRangeAt(0) : (field ?? document.body)
  const { left, bottom } = place.getBoundingClientRect()
  return [left, bottom]
})()`

const readSelection = `document.activeElement?.type === "password" ? "" : String(getSelection())`

const command = process.platform === "darwin" ? 4 : 2

const isCopy = ({ modifiers, key }: Pick<KeyInput, "modifiers" | "key">): boolean =>
  (modifiers & ~8) === command && ["c", "x"].includes(key.toLowerCase())

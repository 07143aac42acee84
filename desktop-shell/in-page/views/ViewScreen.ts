import { parseStyle } from "../parseStyle.ts"
import { describeKey, describeMouse } from "./describeInput.ts"
import {
  pickerTypes,
  type PickerRequest,
  type ViewPicture,
  type ViewPlace,
  type ViewReport
} from "./messages.ts"
import style from "./views.css?raw"

/** They go on elsewhere when a press began here. */
const dragEvents = new Set(["pointermove", "pointerup", "mousemove", "mouseup"])

/**
 * The place of one embedded view in the page around it. It shows the view's pictures and passes on
 * what the user does there. It lies above the page's content and below its menus and dialogs.
 */
export class ViewScreen {
  readonly #host = document.createElement("div")
  readonly #frame = document.createElement("div")
  readonly #canvas = document.createElement("canvas")
  readonly #picture = this.#canvas.getContext("bitmaprenderer")
  /** Has the focus for the view: only a field takes pasted text and what input methods write. */
  readonly #field = document.createElement("textarea")
  readonly #picker = document.createElement("input")
  readonly #tell: (news: ViewReport["news"]) => void
  #received = 0
  #shown = 0
  /** The pointer was pressed here, so its moves and its release belong here too. */
  #isPressed = false
  #showsComposition = false

  constructor(tell: (news: ViewReport["news"]) => void) {
    this.#tell = tell
    const root = this.#host.attachShadow({ mode: "closed" })
    root.adoptedStyleSheets = [parseStyle(style)]
    root.append(this.#frame)
    this.#picker.tabIndex = -1
    this.#frame.append(this.#canvas, this.#picker, this.#field)
    this.#picker.addEventListener("input", () => {
      this.#tell({ kind: "picked", value: this.#picker.value })
    })
    this.#frame.addEventListener("wheel", (event) => this.#scroll(event), { passive: false })
    this.#field.addEventListener("input", (event) => this.#takeText(event))
    this.#field.addEventListener("compositionend", () => {
      if (this.#field.value === "") this.#tellComposition()
      this.#sendText()
    })
    // Whoever takes the focus for a while, such as a menu, gives it back to what had it.
    this.#host.focus = () => this.focus()
    document.documentElement.append(this.#host)
  }

  get hasFocus(): boolean {
    return document.activeElement === this.#host
  }

  place({ x, y, width, height, cornerRadii, showsComposition = false }: ViewPlace): void {
    this.#showsComposition = showsComposition
    Object.assign(this.#frame.style, {
      left: `${x}px`,
      top: `${y}px`,
      width: `${width}px`,
      height: `${height}px`,
      borderRadius: cornerRadii.map((radius) => `${radius}px`).join(" ")
    })
  }

  async show({ series, jpeg, width, height }: ViewPicture): Promise<void> {
    const number = ++this.#received
    try {
      const bitmap = await createImageBitmap(new Blob([jpeg], { type: "image/jpeg" }))
      // A small picture is ready before a large one that came earlier.
      if (number < this.#shown) return
      this.#shown = number
      // A picture of an earlier size keeps its own, so that nothing is stretched meanwhile.
      Object.assign(this.#canvas.style, { width: `${width}px`, height: `${height}px` })
      this.#picture?.transferFromImageBitmap(bitmap)
    } finally {
      this.#tell({ kind: "drawn", series })
    }
  }

  clear(): void {
    this.#picture?.transferFromImageBitmap(null)
  }

  setCursor(cursor: string): void {
    this.#frame.style.cursor = cursor
  }

  /** The browser's own, at a field that nobody sees. */
  openPicker({ type, value, min, max, step, x, y, width, height }: PickerRequest): void {
    // A stranger's document has sent it: nothing else may get into the page around it.
    if (!pickerTypes.has(type)) return
    Object.assign(this.#picker, { type, min, max, step, value })
    Object.assign(this.#picker.style, {
      left: `${x}px`,
      top: `${y}px`,
      width: `${width}px`,
      height: `${height}px`
    })
    this.#picker.showPicker()
  }

  focus(): void {
    this.#field.focus({ preventScroll: true })
  }

  /** Input methods open their lists beside the field. */
  moveField(x: number, y: number): void {
    Object.assign(this.#field.style, { left: `${x}px`, top: `${y}px` })
  }

  remove(): void {
    this.#host.remove()
  }

  /** Whether the event is for the view alone. */
  receive(event: Event): boolean {
    const isHere = event.target === this.#host
    if (event instanceof MouseEvent) return this.#usePointer(event, isHere)
    if (!isHere) return false
    if (event instanceof KeyboardEvent) this.#pressKey(event)
    return true
  }

  #usePointer(event: MouseEvent, isHere: boolean): boolean {
    if (!isHere && !(this.#isPressed && dragEvents.has(event.type))) return false
    // Told first: who has the focus changes how the page looks, which takes a moment.
    this.#tellMouse(event)
    if (event.type === "mousedown") {
      this.#isPressed = true
      this.focus()
    }
    if (event.type === "mouseup") this.#isPressed = false
    // Without its pointer events a press would have no mouse events either.
    if (!event.type.startsWith("pointer")) event.preventDefault()
    return true
  }

  #scroll(event: WheelEvent): void {
    event.preventDefault()
    event.stopPropagation()
    this.#tellMouse(event)
  }

  #tellMouse(event: MouseEvent): void {
    const { left, top } = this.#frame.getBoundingClientRect()
    const input = describeMouse(event, { x: left, y: top })
    if (input) this.#tell(input)
  }

  #pressKey(event: KeyboardEvent): void {
    const input = describeKey(event)
    // An input method has the key, and its text comes later.
    if (!input) return
    const isPaste =
      (event.ctrlKey || event.metaKey) && !event.altKey && event.key.toLowerCase() === "v"
    // The view's browser has a clipboard of its own: the text that the user means is in ours.
    if (isPaste) return
    event.preventDefault()
    this.#tell(input)
  }

  #takeText({ isComposing }: InputEvent): void {
    if (isComposing) this.#tellComposition()
    else this.#sendText()
  }

  #tellComposition(): void {
    if (!this.#showsComposition) return
    const { value: text, selectionStart, selectionEnd } = this.#field
    this.#tell({ kind: "compose", text, selectionStart, selectionEnd })
  }

  #sendText(): void {
    const text = this.#field.value
    this.#field.value = ""
    if (text) this.#tell({ kind: "text", text })
  }
}

/*
 * Turns an empty window into a message box with an icon, a text and a row of buttons, and answers
 * through a promise. A button resolves it with its index and Escape with null; the first of them
 * counts, since a settled promise ignores the rest.
 */
import { drawIcon } from "../drawIcon.ts"
import look from "../look.css?raw"
import { watchContextMenus } from "../menu/watchContextMenus.ts"
import { parseStyle } from "../parseStyle.ts"
import { watchInput } from "../watchInput.ts"
import { drawText } from "./drawText.ts"
import boxStyle from "./message-box.css?raw"

export interface MessageBoxDrawing {
  readonly type: "info" | "question" | "warning" | "error"
  readonly title: string
  readonly message: string
  readonly detail?: string
  readonly buttons: readonly string[]
  readonly defaultButton?: number
  /** The app's own style sheet, see look.css. */
  readonly style: string
}

const circle = "M12 4a8 8 0 1 0 0 16a8 8 0 0 0 0-16z"
/**
 * Each picture is a single SVG path. A piece such as "M12 8h0" is a line of no length, which shows
 * as a dot only if the stroke's caps are round or square.
 */
const icons: Readonly<Record<MessageBoxDrawing["type"], string>> = {
  info: `${circle}M12 11.5V16M12 8h0`,
  question: `${circle}M9.8 10a2.2 2.2 0 1 1 3.2 2c-.7.4-1 .8-1 1.5M12 16.2h0`,
  warning: "M12 4.5L20.5 19h-17zM12 10v4M12 16.5h0",
  error: `${circle}M12 8v4.5M12 16h0`
}

/** Fills the window's empty document; gives the index of the pressed button, or null for Escape. */
export default function askUser(box: MessageBoxDrawing): Promise<number | null> {
  const { promise, resolve } = Promise.withResolvers<number | null>()
  document.title = box.title
  document.adoptedStyleSheets = [look, boxStyle, box.style].map(parseStyle)
  document.body.dir = "auto"
  document.body.role = "alertdialog"
  document.body.ariaLabel = box.message
  // Null leaves the attribute out, whereas undefined is not a clean way to say that there is no
  // description.
  document.body.ariaDescription = box.detail ?? null
  const buttons = drawButtons(box, resolve)
  document.body.append(drawIcon(icons[box.type], box.type), drawText(box), buttons)
  // Focus works only on elements that are in the document, so this has to follow the append. The
  // focused button can then be pressed from the keyboard, which arrives as a click too.
  buttons.querySelector<HTMLElement>(".is-default")?.focus()
  window.addEventListener("keydown", ({ key }) => {
    if (key === "Escape") resolve(null)
  })
  // The window is none of a browser: no menu and no keys of one.
  watchContextMenus(() => {})
  watchInput(() => {})
  return promise
}

/**
 * The index given to press is the position in the list. Without a defaultButton the first is
 * marked; an index outside the list marks none, and then nothing gets the focus.
 */
function drawButtons(
  { buttons, defaultButton = 0 }: MessageBoxDrawing,
  press: (index: number) => void
): HTMLElement {
  const row = document.createElement("div")
  row.className = "buttons"
  for (const [index, label] of buttons.entries()) {
    const button = document.createElement("button")
    button.append(label)
    button.addEventListener("click", () => press(index))
    if (index === defaultButton) button.className = "is-default"
    row.append(button)
  }
  return row
}

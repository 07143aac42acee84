/*
 * Turns an empty window into a form that asks for one or more texts and answers through a promise.
 * Submitting gives the values, while the second button and Escape give null. Whichever comes first
 * settles the promise, and later calls of resolve do nothing.
 */
import look from "../look.css?raw"
import { parseStyle } from "../parseStyle.ts"
import { watchInput } from "../watchInput.ts"
import { drawText } from "./drawText.ts"
import boxStyle from "./message-box.css?raw"
import textStyle from "./text-question.css?raw"

export interface TextQuestionDrawing {
  readonly title: string
  readonly message: string
  readonly detail?: string
  readonly fields: readonly {
    readonly label: string
    readonly value?: string
    readonly isSecret?: boolean
  }[]
  readonly buttons: readonly [submit: string, cancel: string]
  /** The app's own style sheet, see look.css. */
  readonly style: string
}

/** Fills the window's empty document; gives what the user has written, or null when they give up. */
export default function askForTexts(
  question: TextQuestionDrawing
): Promise<readonly string[] | null> {
  const { promise, resolve } = Promise.withResolvers<readonly string[] | null>()
  document.title = question.title
  document.adoptedStyleSheets = [look, boxStyle, textStyle, question.style].map(parseStyle)
  document.body.dir = "auto"
  document.body.role = "dialog"
  document.body.ariaLabel = question.message
  const form = document.createElement("form")
  // The inputs are kept in the order of the fields, so the answer has one string per field at the
  // same index, empty ones included.
  const inputs = question.fields.map(({ label, value = "", isSecret = false }) => {
    const input = document.createElement("input")
    Object.assign(input, { type: isSecret ? "password" : "text", value, autocomplete: "off" })
    const line = document.createElement("label")
    line.append(label, input)
    form.append(line)
    return input
  })
  form.append(drawFormButtons(question.buttons, () => resolve(null)))
  form.addEventListener("submit", (event) => {
    // Without this the browser would send the form and navigate, which unloads the document before
    // the answer is used.
    event.preventDefault()
    resolve(inputs.map(({ value }) => value))
  })
  document.body.append(drawText(question), form)
  // The cursor goes to the first field still to be filled: with a name given and a password empty,
  // to the password. When all have values it is the first one, selected so that typing replaces
  // it. Without fields nothing is focused.
  const first = inputs.find(({ value }) => value === "") ?? inputs[0]
  first?.focus()
  first?.select()
  window.addEventListener("keydown", ({ key, isComposing }) => {
    // While an input method is composing, Escape belongs to it and must not discard the whole
    // question.
    if (key === "Escape" && !isComposing) resolve(null)
  })
  // The window is none of a browser: no keys of one.
  watchInput(() => {})
  return promise
}

function drawFormButtons(
  [submitLabel, cancelLabel]: TextQuestionDrawing["buttons"],
  cancel: () => void
): HTMLElement {
  const row = document.createElement("div")
  row.className = "buttons"
  const submit = document.createElement("button")
  submit.className = "is-default"
  submit.append(submitLabel)
  const giveUp = document.createElement("button")
  // A button in a form submits by default; this one must only cancel.
  giveUp.type = "button"
  giveUp.append(cancelLabel)
  giveUp.addEventListener("click", cancel)
  row.append(submit, giveUp)
  return row
}

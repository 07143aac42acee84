type Click = Pick<MouseEvent, "button" | "ctrlKey">
type Field = Pick<HTMLInputElement, "selectionStart" | "selectionEnd" | "value">

/** Whether the click that gave the field the keyboard selects all of it. A part that was dragged over stays. */
export function selectsWholeAddress({ button, ctrlKey }: Click, field: Field): boolean {
  const { selectionStart: start, selectionEnd: end, value } = field
  const isPart = start !== end && (start !== 0 || end !== value.length)
  return button === 0 && !ctrlKey && !isPart
}

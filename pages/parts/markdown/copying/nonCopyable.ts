export const NON_COPYABLE_ATTRIBUTE_NAME = "data-non-copyable"

/** Spread onto what belongs to the page and not to the answer: icons, buttons, badges. */
export const NON_COPYABLE = { [NON_COPYABLE_ATTRIBUTE_NAME]: true }

/** Spread onto an element around what an answer shows in the place of a custom element. */
export const CARD = { "data-answer-card": "", className: "contents" }
export const CARD_SELECTOR = "[data-answer-card]"
/** What the program of an interface draws. */
export const PROGRAM_SELECTOR = `.generated-interface:not(${CARD_SELECTOR} *)`

/** Elsewhere nobody can press the buttons of a card. A picture that opens when it is pressed stays. */
export function removeCardButtons(
  root: Element,
  card = `:is(${CARD_SELECTOR}, ${PROGRAM_SELECTOR})`
): void {
  for (const choice of root.querySelectorAll(`${card} :is([role=checkbox], [role=radio])`)) {
    writeOutChoice(choice)
  }
  for (const button of root.querySelectorAll(`${card} button, button:has(img)`)) {
    button.replaceWith(...button.querySelectorAll("img"))
  }
}

/** What could be chosen is a part of what the card says. */
function writeOutChoice(choice: Element): void {
  const label = choice.closest("label") ?? choice
  const line = document.createElement("div")
  const isChosen = choice.getAttribute("aria-checked") === "true"
  line.textContent = `${isChosen ? "[x]" : "[ ]"} ${label.textContent}`
  label.replaceWith(line)
}

/** Removes from a copy what nobody could select, unless something in it can be. */
export function stripNonSelectableChrome(root: Element): void {
  for (const style of root.querySelectorAll("style")) style.remove()
  removeUnlessHolding(root, ".select-none", ".select-text, .select-all")
  removeUnlessHolding(
    root,
    `[${NON_COPYABLE_ATTRIBUTE_NAME}]`,
    "pre, code, .select-text, .select-all"
  )
}

/** A copy of an element without what belongs to the page. Nothing in it loads or runs. */
export function excludeNonCopyableElements(element: Element): Element {
  const copy = document.implementation.createHTMLDocument().importNode(element, true)
  for (const part of copy.querySelectorAll(`[${NON_COPYABLE_ATTRIBUTE_NAME}]`)) part.remove()
  return copy
}

function removeUnlessHolding(root: Element, selector: string, kept: string): void {
  for (const element of root.querySelectorAll(selector)) {
    if (!element.querySelector(kept)) element.remove()
  }
}

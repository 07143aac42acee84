import { replaceCustomElementTags, type CustomElementPayload } from "#shared/records/chat/index.ts"
import { parseDecodedCustomElement } from "../custom-elements/parseDecodedCustomElement.ts"
import { copyRanges } from "./copyRanges.ts"
import { CARD_SELECTOR, PROGRAM_SELECTOR } from "./nonCopyable.ts"

/** Puts in the place of each card of an answer what a selection of it gives: its words and its tables. */
export function writeOutCards(markdown: string, shown: Element | null): string {
  const find = (selector: string) => [...(shown?.querySelectorAll(selector) ?? [])]
  return writeOutPrograms(writeOutElements(markdown, find(CARD_SELECTOR)), find(PROGRAM_SELECTOR))
}

function writeOutElements(markdown: string, cards: readonly Element[]): string {
  let count = 0
  replaceCustomElementTags(markdown, (payload) => {
    if (isCard(payload)) count++
    return ""
  })
  // When the page has not drawn all of them, nobody can tell which is which.
  const left = count === cards.length ? [...cards] : []
  return replaceCustomElementTags(markdown, (payload) => {
    const card = isCard(payload) ? left.shift() : undefined
    return card ? toPlainText(card) : getTableTitle(payload)
  })
}

/** Others are marks of sources, and titles of tables. */
function isCard(payload: CustomElementPayload | null): boolean {
  const parsed = parseDecodedCustomElement(payload)
  return parsed?.kind === "custom-element" && parsed.element.type !== "table-metadata"
}

function getTableTitle(payload: CustomElementPayload | null): string {
  const title = payload?.type === "table-metadata" ? payload.attributes["title"] : null
  return typeof title === "string" ? title : ""
}

const PROGRAM_START = "\n```openui"
const PROGRAM_END = "\n```"

/** A program draws a card, and is a block of code in the text. */
function writeOutPrograms(markdown: string, cards: readonly Element[]): string {
  const [before = "", ...programs] = `\n${markdown}`.split(PROGRAM_START)
  if (programs.length !== cards.length) return markdown
  const written = programs.map((text, index) => {
    const end = text.indexOf(PROGRAM_END)
    const rest = end < 0 ? "" : text.slice(end + PROGRAM_END.length)
    return `\n${toPlainText(cards[index]!)}${rest}`
  })
  return [before, ...written].join("").slice(1)
}

function toPlainText(card: Element): string {
  const range = document.createRange()
  range.selectNodeContents(card)
  return copyRanges([range]).text.trim()
}

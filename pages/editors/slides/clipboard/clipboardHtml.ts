import type { z } from "zod"
import {
  type ElementClipboard,
  elementClipboardSchema,
  type SlideClipboard,
  slideClipboardSchema
} from "#shared/records/presentations/clipboards.ts"
import { base64ToBytes, bytesToBase64 } from "../../../base/desktop-api/index.ts"

// Neither name is within the other: a copied slide never comes back as elements.
const ELEMENTS_ATTRIBUTE = "data-oska-elements"
const SLIDE_ATTRIBUTE = "data-oska-slide"

/** In UTF-16 units. More than the largest deck takes as Base64. */
export const MAX_CLIPBOARD_HTML_LENGTH = 200_000_000

/** "damaged": it bears our mark, but can't be read. */
export type ReadPayload<Payload> = Payload | "damaged" | null

export const writeClipboardHtml = (copy: ElementClipboard, text: string): string =>
  writeClipboardPayload(ELEMENTS_ATTRIBUTE, copy, text)

export const readClipboardHtml = (html: string): ReadPayload<ElementClipboard> =>
  readClipboardPayload(html, ELEMENTS_ATTRIBUTE, elementClipboardSchema)

export const writeSlideClipboardHtml = (copy: SlideClipboard, text: string): string =>
  writeClipboardPayload(SLIDE_ATTRIBUTE, copy, text)

export const readSlideClipboardHtml = (html: string): ReadPayload<SlideClipboard> =>
  readClipboardPayload(html, SLIDE_ATTRIBUTE, slideClipboardSchema)

/** For what has nothing but its text to give. */
export const writeTextClipboardHtml = (text: string): string => elementWith(text).outerHTML

function writeClipboardPayload(
  attribute: string,
  payload: ElementClipboard | SlideClipboard,
  text: string
): string {
  const relationships = payload.relationships.map((relationship) =>
    relationship.kind === "image"
      ? { ...relationship, bytes: bytesToBase64(relationship.bytes) }
      : relationship
  )
  const element = elementWith(text)
  element.setAttribute(attribute, JSON.stringify({ ...payload, relationships }))
  return element.outerHTML
}

function elementWith(text: string): HTMLElement {
  const element = document.createElement("div")
  // Editors that take the markup join lines otherwise.
  for (const [index, line] of text.split("\n").entries()) {
    if (index > 0) element.append(document.createElement("br"))
    element.append(line)
  }
  return element
}

function readClipboardPayload<Schema extends z.ZodType>(
  html: string,
  attribute: string,
  schema: Schema
): ReadPayload<z.infer<Schema>> {
  if (!html.includes(attribute)) return null
  if (html.length > MAX_CLIPBOARD_HTML_LENGTH) return "damaged"
  const element = new DOMParser().parseFromString(html, "text/html").querySelector(`[${attribute}]`)
  // The name stood in a text.
  if (!element) return null
  try {
    const payload: unknown = JSON.parse(element.getAttribute(attribute) ?? "", readBytes)
    return schema.parse(payload)
  } catch {
    return "damaged"
  }
}

/** Only pictures have bytes. */
const readBytes = (key: string, value: unknown): unknown =>
  key === "bytes" && typeof value === "string" ? base64ToBytes(value) : value

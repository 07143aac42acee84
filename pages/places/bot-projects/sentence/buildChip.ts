/*
 * Builds the chip for a person with plain DOM calls, so that it can be inserted at a Range in
 * editable text, and supplies the face styling, tint and initial that the mention menu uses too.
 */
import { getBackgroundColorFromString } from "../../../base/design-system/index.ts"
import type { Person } from "../../../bots/projects/index.ts"
import { PERSON_ATTRIBUTE } from "./pieces.ts"

const CHIP_CLASS_NAME =
  "mx-px inline-flex items-center gap-1 rounded-full bg-state-brand py-px ps-0.5 pe-2 align-baseline text-brand"
export const CHIP_FACE_CLASS_NAME =
  "grid size-5 shrink-0 place-items-center overflow-hidden rounded-full text-ui-xs font-medium text-default"

/** The same colour wherever somebody's face stands. */
export const personTintOf = ({ name }: Person): string => getBackgroundColorFromString(name)

/**
 * Array.from splits by code point, so a character outside the basic plane isn't cut in half. A
 * blank name gives "".
 */
export const initialOf = ({ name }: Person): string =>
  (Array.from(name.trim())[0] ?? "").toUpperCase()

/** Somebody in the middle of a text that is being written. `label` is read out. */
export function buildChip(person: Person, label: string): HTMLElement {
  const chip = document.createElement("span")
  // Keeps the caret out of the chip, so its text can't be edited by itself.
  chip.contentEditable = "false"
  chip.className = CHIP_CLASS_NAME
  chip.title = person.name
  chip.setAttribute(PERSON_ATTRIBUTE, person.id)
  // As an image with a label it is announced as one thing, not as initial and short name.
  chip.setAttribute("role", "img")
  chip.setAttribute("aria-label", label)
  const face = document.createElement("span")
  face.ariaHidden = "true"
  face.className = `${CHIP_FACE_CLASS_NAME} ${personTintOf(person)}`
  if (person.avatarUrl === null) {
    face.textContent = initialOf(person)
  } else {
    const picture = new Image()
    picture.src = person.avatarUrl
    picture.alt = ""
    picture.className = "size-full object-cover"
    face.append(picture)
  }
  chip.append(face, person.shortName)
  return chip
}

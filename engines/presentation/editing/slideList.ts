import {
  type ChildOrder,
  EditableElement,
  insertChildByOrder,
  replaceChild,
  siblingName
} from "../../office-files/index.ts"
import { setLink } from "../writing/setLink.ts"

/** What the presentation part says of one slide. */
export interface SlideEntry {
  readonly relationshipId: string
  readonly numericId: number
}

const IN_PRESENTATION: ChildOrder = [
  "sldMasterIdLst",
  "notesMasterIdLst",
  "handoutMasterIdLst",
  "sldIdLst",
  "sldSz"
]

/** Puts a slide behind another one, or first, into the list of slides and into that one's section. */
export function listSlide(
  root: EditableElement,
  { relationshipId, numericId }: SlideEntry,
  after: number | null
): void {
  let list = root.child("sldIdLst")
  if (!list) {
    list = EditableElement.create(siblingName(root, "sldIdLst"))
    insertChildByOrder(root, list, IN_PRESENTATION)
  }
  const entry = EditableElement.create(siblingName(root, "sldId"), { id: `${numericId}` })
  insertAfter(list, entry, entryOf(list, after))
  setLink(entry, "id", relationshipId)
  placeInSection(root, numericId, after)
}

/** A deck has one at most. */
export function listNotesMaster(root: EditableElement, relationshipId: string): void {
  const list = EditableElement.create(siblingName(root, "notesMasterIdLst"))
  const entry = EditableElement.create(siblingName(root, "notesMasterId"))
  list.insert(entry)
  replaceChild(root, "notesMasterIdLst", list, IN_PRESENTATION)
  setLink(entry, "id", relationshipId)
}

/** Out of the list, its section and the shows that somebody put together. */
export function unlistSlide(
  root: EditableElement,
  { relationshipId, numericId }: SlideEntry
): void {
  const list = root.child("sldIdLst")
  if (list) entryOf(list, numericId)?.remove()
  for (const section of sectionLists(root)) entryOf(section, numericId)?.remove()
  for (const show of root.child("custShowLst")?.childrenNamed("custShow") ?? []) {
    for (const slide of show.child("sldLst")?.elements ?? []) {
      if (namedLink(slide) === relationshipId) slide.remove()
    }
  }
}

export function moveListedSlide(
  root: EditableElement,
  numericId: number,
  after: number | null
): void {
  const list = root.child("sldIdLst")
  const entry = list && entryOf(list, numericId)
  if (!entry) throw new Error(`slide ${numericId} is not in the list of slides`)
  insertAfter(list, entry, entryOf(list, after))
  placeInSection(root, numericId, after)
}

/** The value of an attribute such as "r:id". */
export function namedLink(element: EditableElement): string | undefined {
  const name = element.attributeNames.find((known) => /^(?!xmlns:)[^:]+:id$/.test(known))
  return name && element.get(name)
}

const entryOf = (list: EditableElement, id: number | null): EditableElement | undefined =>
  list.elements.find((entry) => entry.get("id") === `${id}`)

/** First when there is nothing to stand behind. */
function insertAfter(
  list: EditableElement,
  entry: EditableElement,
  before: EditableElement | undefined
): void {
  const others = list.elements.filter((known) => known !== entry)
  list.insert(entry, others[before ? others.indexOf(before) + 1 : 0] ?? null)
}

/** A deck with sections in which a slide is missing has to be repaired before it opens. */
function placeInSection(root: EditableElement, numericId: number, after: number | null): void {
  const lists = sectionLists(root)
  const target = lists.find((list) => entryOf(list, after)) ?? lists[0]
  if (!target) return
  const known = lists.map((list) => entryOf(list, numericId)).find(Boolean)
  const entry =
    known ?? EditableElement.create(siblingName(target, "sldId"), { id: `${numericId}` })
  insertAfter(target, entry, entryOf(target, after))
}

const sectionLists = (root: EditableElement): readonly EditableElement[] =>
  (root.child("extLst")?.childrenNamed("ext") ?? [])
    .flatMap((extension) => extension.child("sectionLst")?.childrenNamed("section") ?? [])
    .flatMap((section) => section.child("sldIdLst") ?? [])

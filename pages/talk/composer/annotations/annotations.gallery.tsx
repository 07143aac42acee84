/*
 * Gives the gallery examples of comment pills and draft forms. The pills work on state of their
 * own, so they can be edited and removed; the drafts do nothing with what is written.
 */
import { useEffect, useRef, useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { AnnotationDraftForm, SimplifiedAnnotationDraftForm } from "./AnnotationDraftForm.tsx"
import { AnnotationList } from "./AnnotationList.tsx"

const doNothing = () => {}
const passage = "You have about 4 hours and 40 minutes, as long as the door stays shut."
/**
 * One for each source of a pill's label: the instruction, the passage where the instruction is
 * empty, and the label where both are.
 */
const comments = [
  { id: "1", instruction: "Does this hold in summer, too?", selectedText: passage },
  { id: "2", instruction: "", selectedText: passage },
  { id: "3", instruction: "", selectedText: "", label: "Sheet 1, B2 to D9" }
]

function Pills() {
  const [items, setItems] = useState(comments)
  return (
    <AnnotationList
      items={items}
      onInstructionChange={(id, instruction) =>
        setItems(items.map((item) => (item.id === id ? { ...item, instruction } : item)))
      }
      onRemove={(id) => setItems(items.filter((item) => item.id !== id))}
    />
  )
}

function Open() {
  const place = useRef<HTMLDivElement>(null)
  // The first button inside is the first comment's pill, as its remove button comes after it. The
  // click runs after mounting and not on each render, so the card can be closed again.
  useEffect(() => place.current?.querySelector("button")?.click(), [])
  return (
    <div ref={place} className="p-4">
      <Pills />
    </div>
  )
}

function Drafts() {
  return (
    <div className="flex flex-wrap items-start gap-4 p-4">
      <AnnotationDraftForm selectedText={passage} onSubmit={doNothing} onCancel={doNothing} />
      <SimplifiedAnnotationDraftForm onSubmit={doNothing} onCancel={doNothing} />
    </div>
  )
}

export default {
  title: "Comments on a passage",
  examples: {
    Pills,
    "Read only": () => <AnnotationList items={comments} />,
    Open: { Example: Open, frameHeight: 240 },
    Drafts: { Example: Drafts, frameHeight: 280 }
  }
} satisfies GallerySection

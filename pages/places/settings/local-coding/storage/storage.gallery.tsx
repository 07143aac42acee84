/*
 * Shows the storage settings in the gallery, once with a used disk and once with an empty
 * snapshot, and both dialogs on their own. The dialogs share one example disk made when the module
 * loads, and their callbacks do nothing.
 */
import { useState } from "react"
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { ArchiveInactiveDialog } from "./ArchiveInactiveDialog.tsx"
import { CleanupDialog } from "./CleanupDialog.tsx"
import { aSnapshot } from "./examples/aSnapshot.ts"
import { aMeasuringProcess, aUsedDisk, ExampleStorage } from "./examples/ExampleStorage.tsx"
import { leftoverItems } from "./leftoverItems.ts"
import { buildSessionRows } from "./sessionRows.ts"

function Used() {
  // The initializer runs once per mounting, so a new render keeps the same process and what it has
  // been told.
  const [main] = useState(() => aMeasuringProcess())
  return <ExampleStorage main={main} />
}

function Empty() {
  const [main] = useState(() => aMeasuringProcess(aSnapshot()))
  return <ExampleStorage main={main} />
}

/**
 * One moment serves both the disk and the dialog, so that the ages shown fit the data.
 */
const nowMs = Date.now()
const disk = aUsedDisk(nowMs)
const rows = buildSessionRows(disk)

const Review = () => (
  <ArchiveInactiveDialog
    mode="inactive"
    candidates={rows.filter(({ session }) => session.sessionId === "berths")}
    snapshot={disk}
    nowMs={nowMs}
    onClose={() => {}}
    onConfirm={() => {}}
  />
)

const leftovers = leftoverItems(disk)

const Cleanup = () => (
  <CleanupDialog items={leftovers} onReveal={() => {}} onClose={() => {}} onConfirm={() => {}} />
)

export default {
  title: "Storage of coding",
  examples: {
    Used,
    Empty,
    Review: { Example: Review, frameHeight: 460 },
    Cleanup: { Example: Cleanup, frameHeight: 460 }
  }
} satisfies GallerySection

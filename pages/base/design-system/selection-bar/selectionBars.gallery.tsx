/*
 * Shows the bar over a scrolling list with three items said to be selected. It stands after the
 * list inside the scrolling box, so that it can stick to the box's lower edge. Clearing does
 * nothing here, so the bar stays.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconCopy, IconTrash } from "../icons/actions.tsx"
import { SivoFloatingSelectionBar } from "./SivoFloatingSelectionBar.tsx"

/**
 * One action each for the plain, disabled and loading looks.
 */
const actions = [
  { id: "copy", label: "Copy", leadIcon: IconCopy, onClick: () => {} },
  { id: "move", label: "Move to a folder", tooltip: "Keeps what is shared", isDisabled: true },
  { id: "delete", label: "Delete", leadIcon: IconTrash, isLoading: true }
]

function Bar() {
  return (
    <div className="h-50 overflow-y-auto rounded-card-md ring-1 ring-default">
      <ul>
        {Array.from({ length: 12 }, (_, index) => (
          <li key={index} className="px-3 py-1.5">
            Notes of week {index + 1}
          </li>
        ))}
      </ul>
      <SivoFloatingSelectionBar selectedCount={3} actions={actions} onClear={() => {}} />
    </div>
  )
}

export default { title: "Selection bars", examples: { Bar } } satisfies GallerySection

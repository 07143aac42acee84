import {
  createContext,
  useContext,
  useMemo,
  useState,
  type DragEvent,
  type HTMLAttributes,
  type ReactNode
} from "react"
import { setSidebarDragImage } from "../rows/setSidebarDragImage.ts"
import { DropIndicator } from "./DropIndicator.tsx"
import {
  getSectionDropSlot,
  getSectionOrderAfterDrop,
  type WorkSidebarSection
} from "./sectionOrder.ts"
import { SECTION_DRAG_TYPE } from "./sidebarDrag.ts"

interface Sections {
  /** The gap in which a drop would put the section that is dragged now. */
  readonly dropSlot: number | null
  readonly dragProps: (section: WorkSidebarSection) => HTMLAttributes<HTMLElement>
  readonly dropProps: (section: WorkSidebarSection) => HTMLAttributes<HTMLElement>
  /** Null where there is no place to go to. */
  readonly getMove: (section: WorkSidebarSection, steps: 1 | -1) => (() => void) | null
}

const SectionsContext = createContext<Sections | null>(null)

export interface SectionsProviderProps {
  readonly order: readonly WorkSidebarSection[]
  readonly visible: readonly WorkSidebarSection[]
  readonly onReorder: (order: readonly WorkSidebarSection[]) => void
  readonly children: ReactNode
}

/** Lets the sections inside change places, by mouse and by menu. */
export function SectionsProvider({ order, visible, onReorder, children }: SectionsProviderProps) {
  const [moved, setMoved] = useState<WorkSidebarSection | null>(null)
  const [target, setTarget] = useState<WorkSidebarSection | null>(null)
  const sections = useMemo<Sections>(() => {
    const end = (): void => {
      setMoved(null)
      setTarget(null)
    }
    return {
      dropSlot: getSectionDropSlot(visible, moved, target),
      dragProps: (section) => ({
        draggable: true,
        onDragStart(event: DragEvent<HTMLElement>) {
          event.dataTransfer.setData(SECTION_DRAG_TYPE, section)
          event.dataTransfer.effectAllowed = "move"
          setSidebarDragImage(event, { className: "rounded-control bg-desk" })
          setMoved(section)
        },
        onDragEnd: end
      }),
      dropProps: (section) => ({
        onDragOver(event) {
          if (!moved) return
          event.preventDefault()
          setTarget(section)
        },
        onDrop(event) {
          if (!moved) return
          event.preventDefault()
          if (moved !== section) {
            onReorder(getSectionOrderAfterDrop(order, visible, moved, section))
          }
          end()
        }
      }),
      getMove(section, steps) {
        const neighbour = visible[visible.indexOf(section) + steps]
        if (!neighbour) return null
        return () => onReorder(getSectionOrderAfterDrop(order, visible, section, neighbour))
      }
    }
  }, [moved, target, order, visible, onReorder])
  return <SectionsContext value={sections}>{children}</SectionsContext>
}

export function useSections(): Sections {
  const sections = useContext(SectionsContext)
  if (!sections) throw new Error("Sections must stand within a SectionsProvider")
  return sections
}

/** What makes an element of the section a place to drop another section at. */
export const useSectionDropProps = (
  section: WorkSidebarSection | undefined
): HTMLAttributes<HTMLElement> => {
  const sections = useContext(SectionsContext)
  return section && sections ? sections.dropProps(section) : {}
}

/** In pixels, between two sections. */
const SECTION_GAP = 12

/** Stands in the gap before the visible section of that number, and after the last one. */
export function SectionDropLine({ slot }: { readonly slot: number }) {
  if (useSections().dropSlot !== slot) return null
  return (
    <div className="relative h-0 w-full">
      <DropIndicator position="before" gap={slot === 0 ? 0 : SECTION_GAP} />
    </div>
  )
}

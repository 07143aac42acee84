import { z } from "zod"
import { moveBeside } from "../../../parts/chat-lists/index.ts"

export const WORK_SIDEBAR_SECTIONS = {
  PINNED: "pinned",
  PROJECTS: "projects",
  TASKS: "tasks"
} as const

export const workSidebarSectionSchema = z.enum(WORK_SIDEBAR_SECTIONS)
export type WorkSidebarSection = z.infer<typeof workSidebarSectionSchema>

export const DEFAULT_WORK_SIDEBAR_SECTION_ORDER: readonly WorkSidebarSection[] = [
  WORK_SIDEBAR_SECTIONS.PINNED,
  WORK_SIDEBAR_SECTIONS.PROJECTS,
  WORK_SIDEBAR_SECTIONS.TASKS
]

const isSection = (value: unknown): value is WorkSidebarSection =>
  workSidebarSectionSchema.safeParse(value).success

/** Every section once: what the stored order lacks comes at the end. */
export function normalizeWorkSidebarSectionOrder(
  stored: readonly unknown[] = []
): WorkSidebarSection[] {
  return [...new Set([...stored.filter(isSection), ...DEFAULT_WORK_SIDEBAR_SECTION_ORDER])]
}

export interface SectionStackIndices extends Readonly<Record<WorkSidebarSection, number>> {
  readonly dateGroups: number
}

/** How many visible sections stand above each one. Chats by date come after all of them. */
export function getSectionStackIndices(
  order: readonly WorkSidebarSection[],
  isVisible: Readonly<Record<WorkSidebarSection, boolean>>
): SectionStackIndices {
  const visible = order.filter((section) => isVisible[section])
  const indexOf = (section: WorkSidebarSection): number =>
    isVisible[section] ? visible.indexOf(section) : visible.length
  return {
    pinned: indexOf("pinned"),
    projects: indexOf("projects"),
    tasks: indexOf("tasks"),
    dateGroups: visible.length
  }
}

type MaybeSection = WorkSidebarSection | null

/** The gap between visible sections in which a drop would put the moved one; null when it stays. */
export function getSectionDropSlot(
  visible: readonly WorkSidebarSection[],
  moved: MaybeSection,
  target: MaybeSection
): number | null {
  if (!moved || !target || moved === target) return null
  const from = visible.indexOf(moved)
  const to = visible.indexOf(target)
  if (from === -1 || to === -1) return null
  return from < to ? to + 1 : to
}

/** Hidden sections keep their place among those that stay. */
export function getSectionOrderAfterDrop(
  order: readonly WorkSidebarSection[],
  visible: readonly WorkSidebarSection[],
  moved: MaybeSection,
  target: MaybeSection
): WorkSidebarSection[] {
  const slot = getSectionDropSlot(visible, moved, target)
  if (slot === null || !moved || !target) return [...order]
  return moveBeside(order, moved, target, slot > visible.indexOf(target) ? "after" : "before")
}

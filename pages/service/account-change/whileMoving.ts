import { holdAccountWork, saveAccountWork } from "./accountChange.ts"
import { isRebuilding } from "./rebuilding.ts"

let isMoved = false

/**
 * Moves the person in the service. What is unsaved goes there first. From then on nothing is sent until the
 * page has been rebuilt, or the person stays after all.
 */
export async function whileMoving(move: () => Promise<unknown>): Promise<void> {
  // A workspace may follow its organization.
  const isFirst = !isMoved && !isRebuilding()
  if (isFirst) {
    await saveAccountWork()
    holdAccountWork(true)
  }
  try {
    await move()
    isMoved = true
  } catch (error) {
    if (isFirst) holdAccountWork(false)
    throw error
  }
}

/** The page belongs to the place where the person is now. */
export function endMove(): void {
  isMoved = false
}

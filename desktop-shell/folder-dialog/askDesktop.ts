import type { X11Window } from "../x11/X11Window.ts"
import { askFilePortal } from "./askFilePortal.ts"
import { dialogPrograms } from "./dialogPrograms.ts"
import { runDialog } from "./runDialog.ts"

/**
 * Asks for a folder in the dialog that the user knows from other programs. Null when they pick none,
 * false when this desktop has no such dialog.
 */
export async function askDesktop(
  title: string,
  owner: X11Window | null
): Promise<string | null | false> {
  const fromPortal = process.platform === "linux" && (await askFilePortal(title, owner))
  if (fromPortal !== false) return fromPortal
  for (const program of dialogPrograms(title, owner)) {
    const answer = await runDialog(program)
    if (answer !== false) return answer
  }
  return false
}

import type { Access } from "../../account/index.ts"
import type { SurfaceInputs } from "./surfaceFlags.ts"

/** What the app's own surfaces depend on. Code and bots have no pages yet, so that they stay closed. */
export const readSurfaceInputs = (
  { settings, servesChat }: Pick<Access, "settings" | "servesChat">,
  chatWorkUnificationMigrated: boolean | null
): SurfaceInputs => ({
  chatTabEnabled: servesChat && settings.chatTabEnabled.value,
  codeTabEnabled: false,
  workTabEnabled: settings.workTabEnabled.value,
  workAccessEnabled: settings.workAccessEnabled.value,
  botsEnabled: false,
  chatWorkUnificationMigrated
})

import { surfacesWithPages } from "#shared/desktop/navigation/index.ts"
import type { Access } from "../../account/index.ts"
import type { SurfaceInputs } from "./surfaceFlags.ts"

/**
 * What the app's own surfaces depend on. Without access to work there is nothing that chats could have been
 * merged into: a service that cannot tell it now closes nobody's own first page.
 */
export const readSurfaceInputs = (
  { settings, servesChat }: Pick<Access, "settings" | "servesChat">,
  chatWorkUnificationMigrated: boolean | null
): SurfaceInputs => ({
  chatTabEnabled: servesChat && settings.chatTabEnabled.value,
  codeTabEnabled: surfacesWithPages.includes("code") && settings.codeTabEnabled.value,
  workTabEnabled: settings.workTabEnabled.value,
  workAccessEnabled: settings.workAccessEnabled.value,
  botsEnabled: surfacesWithPages.includes("bots"),
  chatWorkUnificationMigrated:
    chatWorkUnificationMigrated ?? (settings.workAccessEnabled.value ? null : false)
})

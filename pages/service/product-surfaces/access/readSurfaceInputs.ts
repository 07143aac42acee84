import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import type { Access } from "../../account/index.ts"
import type { SurfaceInputs } from "./surfaceFlags.ts"

/**
 * What the app's own surfaces depend on. Without access to work there is nothing that chats could have been
 * merged into: a service that cannot tell it now closes nobody's own first page.
 */
export const readSurfaceInputs = (
  { session, settings, servesChat }: Access,
  chatWorkUnificationMigrated: boolean | null
): SurfaceInputs => ({
  chatTabEnabled: servesChat && settings.chatTabEnabled.value,
  codeTabEnabled: settings.codeTabEnabled.value,
  workTabEnabled: settings.workTabEnabled.value,
  workAccessEnabled: settings.workAccessEnabled.value,
  botsEnabled: opensDadiVud(session),
  chatWorkUnificationMigrated:
    chatWorkUnificationMigrated ?? (settings.workAccessEnabled.value ? null : false)
})

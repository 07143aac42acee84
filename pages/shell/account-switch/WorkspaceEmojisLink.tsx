/*
 * Draws a link to the emojis page for those who can use the work surface, and nothing for the
 * others.
 */
import { useAccess } from "../../account/index.ts"
import { IconFaceSmile, SivoPopoverClose } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { AppLink } from "../../navigation/index.ts"
import {
  getUnifiedProductSurfaceFlags,
  readSurfaceInputs,
  useIsChatWorkMigrated
} from "../../product-surfaces/index.ts"

/** Leads to the workspace's own emojis. Their page stands on the work surface. */
export function WorkspaceEmojisLink() {
  const t = useTranslations("CustomEmojis")
  // Both hooks run before the early return, so their order stays the same when the access changes.
  const inputs = readSurfaceInputs(useAccess(), useIsChatWorkMigrated())
  if (!getUnifiedProductSurfaceFlags(inputs).canUseWork) return null
  // With `asChild` the link itself is the closing element, so following it also closes the popover
  // around it.
  return (
    <SivoPopoverClose asChild>
      <AppLink
        href="/work/emojis"
        className="flex min-h-7 w-full items-center gap-2 rounded-control px-2 text-default no-underline hover:bg-state-hover"
      >
        <IconFaceSmile size={16} aria-hidden className="text-muted" />
        {t("title")}
      </AppLink>
    </SivoPopoverClose>
  )
}

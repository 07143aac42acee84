/*
 * Puts `ShareDiscoveryContent` into a dialog whose title names it, with the caller's `ShareData`
 * provided to the views inside. Whether it is open is the caller's state, not kept here.
 */
import {
  SivoDialog,
  SivoDialogContent,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDataProvider, type ShareData } from "./ShareData.ts"
import { ShareDiscoveryContent } from "./ShareDiscoveryContent.tsx"

export interface ShareDiscoveryDialogProps {
  readonly open: boolean
  /**
   * The caller has to store the reported value and pass it back as `open`, or the dialog does not
   * follow.
   */
  readonly onOpenChange: (isOpen: boolean) => void
  readonly context: ShareData
}

/** Shares a thing with people, groups and the workspace. */
export function ShareDiscoveryDialog({ open, onOpenChange, context }: ShareDiscoveryDialogProps) {
  const t = useTranslations("Shared.share_discovery")
  return (
    <SivoDialog open={open} onOpenChange={onOpenChange}>
      <SivoDialogContent aria-describedby={undefined}>
        <SivoDialogTitle>{t("title")}</SivoDialogTitle>
        <ShareDataProvider value={context}>
          <ShareDiscoveryContent />
        </ShareDataProvider>
      </SivoDialogContent>
    </SivoDialog>
  )
}

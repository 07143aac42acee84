/*
 * Puts `ShareDiscoveryContent` into a popover that opens from the given trigger. The caller builds
 * the `ShareData`, and the provider inside the popover hands it to the views there.
 */
import type { ReactNode } from "react"
import {
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDataProvider, type ShareData } from "./ShareData.ts"
import { ShareDiscoveryContent } from "./ShareDiscoveryContent.tsx"

export interface ShareDiscoveryButtonProps {
  /**
   * Must be kept up to date by the caller: the views show what it holds and report changes through
   * its functions.
   */
  readonly context: ShareData
  /** The button. */
  readonly trigger: ReactNode
}

/** The same as `ShareDiscoveryDialog`, beside a button of the thing's page. */
export function ShareDiscoveryButton({ context, trigger }: ShareDiscoveryButtonProps) {
  const t = useTranslations("Shared.share_discovery")
  // The trigger stands outside the provider, so it cannot read this data with `useShareData`.
  return (
    <SivoPopover>
      <SivoPopoverTrigger asChild>{trigger}</SivoPopoverTrigger>
      <SivoPopoverContent
        align="end"
        aria-label={t("title")}
        className="flex w-100 max-w-[calc(100vw-16px)] flex-col gap-4 p-4"
      >
        <ShareDataProvider value={context}>
          <ShareDiscoveryContent />
        </ShareDataProvider>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

/*
 * Asks about one address and reports the decision to its owner. It is open for as long as it is
 * mounted, so the owner has to remove it in `onClose`. Ticking the box changes only local state;
 * the trust is stored when the user goes on to open the link, and forgotten when they cancel.
 */
import { useState } from "react"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getExternalLinkTrustKey,
  persistTrustedBrowserOriginsInLocalStorage
} from "../../../parts/links/index.ts"
import { ExternalLinkDialogContent } from "./ExternalLinkDialogContent.tsx"

export interface ExternalLinkDialogProps {
  readonly url: URL
  /** A program has named it. It could put what it knows into any address, also of a trusted site. */
  readonly isOfProgram?: boolean | undefined
  readonly onOpen: () => void
  /**
   * Called whenever the dialog is to go away, after opening as well as after cancelling, so
   * `onOpen` needn't close anything.
   */
  readonly onClose: () => void
}

/** Shows where a link of an answer really leads before it is opened. */
export function ExternalLinkDialog({
  url,
  isOfProgram = false,
  onOpen,
  onClose
}: ExternalLinkDialogProps) {
  const t = useTranslations("Links.external")
  const [isTrusted, setIsTrusted] = useState(false)
  // With `null` there is no checkbox, and `open` stores nothing. Links of a program always get it,
  // so trust can't be given through them.
  const trustKey = isOfProgram ? null : getExternalLinkTrustKey(url.href)
  // Stores the trust before it hands over to the owner, so the next click on a link to that
  // website already finds it.
  const open = (): void => {
    if (isTrusted && trustKey) persistTrustedBrowserOriginsInLocalStorage([trustKey])
    onOpen()
  }
  return (
    <SivoAlertDialog open onOpenChange={(opens) => !opens && onClose()}>
      <SivoAlertDialogContent>
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle>{t("title")}</SivoAlertDialogTitle>
          <SivoAlertDialogDescription className="wrap-anywhere">
            {t(isOfProgram ? "of_program" : "description", { host: url.host })}
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        {/* Has the focus in turn, since only then keys can scroll it. */}
        <div
          dir="ltr"
          role="group"
          aria-label={t("address")}
          tabIndex={0}
          className="max-h-30 overflow-y-auto rounded-control bg-muted px-3 py-2 font-mono text-code wrap-anywhere"
        >
          {url.href}
        </div>
        <ExternalLinkDialogContent
          trustDomainLabel={trustKey ? t("trust", { host: new URL(trustKey).host }) : undefined}
          onTrustDomainChange={setIsTrusted}
        />
        <SivoAlertDialogFooter>
          <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
          <SivoAlertDialogAction onClick={open}>{t("open")}</SivoAlertDialogAction>
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

/*
 * Opens an address outside of the app, at once or after a question, depending on
 * opensWithoutConfirmation. While asked is set, it holds the address and the checkbox, and
 * question is the dialog made from it, which the caller has to render. Closing the dialog clears
 * asked and gives the focus back to the element that opened it.
 */
import { useRef, useState, type ReactNode, type SyntheticEvent } from "react"
import { browserOpenLinksSettingsStore } from "#shared/desktop/links/open-links/openLinksTarget.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel
} from "../../../base/design-system/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { getOpener } from "../focus/focusHelpers.ts"
import { opensWithoutConfirmation } from "./opensWithoutConfirmation.ts"

interface ExternalConfirmation {
  readonly url: string
  /**
   * Kept next to the address, so each new question starts with the box unticked.
   */
  readonly alwaysOpenExternal: boolean
}

export interface OpenOutside {
  readonly open: (url: string, event: Event | SyntheticEvent) => void
  /** The question, while it is asked. */
  readonly question: ReactNode
}

/** Takes the page to the user's own browser: at once where all links go there, else after a question. */
export function useOpenOutside(t: ModuleTranslator): OpenOutside {
  const [asked, setAsked] = useState<ExternalConfirmation | null>(null)
  // Outlives the question, because the focus goes back only as the dialog closes.
  const opener = useRef<HTMLElement>(null)

  const open: OpenOutside["open"] = (url, event) => {
    if (opensWithoutConfirmation(url)) {
      openExternalUrl(url)
      return
    }
    // Read now, as the event's path and current target are gone once it has been handled.
    opener.current = getOpener(event)
    setAsked({ url, alwaysOpenExternal: false })
  }
  const confirm = ({ url, alwaysOpenExternal }: ExternalConfirmation): void => {
    if (alwaysOpenExternal) {
      // Saved only on confirming, so ticking the box and then cancelling changes no setting. It is
      // stored before the page opens, and later calls can then skip the question.
      getLocalSyncedStore(browserOpenLinksSettingsStore).setItem({ openLinksIn: "external" })
    }
    openExternalUrl(url)
  }
  // Null while nothing is asked, so the dialog is mounted anew for each question.
  const question = asked && (
    <SivoAlertDialog open onOpenChange={(opens) => !opens && setAsked(null)}>
      <SivoAlertDialogContent
        onCloseAutoFocus={(event) => {
          // Stops the dialog's own choice of focus, which would otherwise compete with the opener.
          // With no opener the focus is left alone.
          event.preventDefault()
          opener.current?.focus()
        }}
      >
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle>{t("outside_title")}</SivoAlertDialogTitle>
          <SivoAlertDialogDescription className="line-clamp-4 wrap-anywhere">
            {asked.url}
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        <SivoCheckboxContainer className="mt-3">
          <SivoCheckbox
            checked={asked.alwaysOpenExternal}
            onCheckedChange={(isChecked) =>
              setAsked({ ...asked, alwaysOpenExternal: isChecked === true })
            }
          />
          <SivoCheckboxLabel>{t("outside_always")}</SivoCheckboxLabel>
        </SivoCheckboxContainer>
        <SivoAlertDialogFooter>
          <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
          <SivoAlertDialogAction onClick={() => confirm(asked)}>
            {t("outside_open")}
          </SivoAlertDialogAction>
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
  return { open, question }
}

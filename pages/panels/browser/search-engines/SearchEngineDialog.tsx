/*
 * Asks which search engine should get a query, with one button for each known engine and a
 * checkbox to remember the choice. The dialog is open for as long as it is mounted, so the parent
 * closes it by no longer rendering it. Choosing an engine calls onConfirm, and any other way of
 * closing calls onCancel.
 */
import { useState } from "react"
import { searchEngines, type SearchEngine } from "#shared/desktop/modules/index.ts"
import {
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogHeader,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"

export interface SearchEngineDialogProps {
  readonly t: ModuleTranslator
  readonly query: string
  /**
   * Receives the checkbox as it stands at the click, so remember has to be ticked before an engine
   * is chosen.
   */
  readonly onConfirm: (engine: SearchEngine, remember: boolean) => void
  readonly onCancel: () => void
  /** Where the focus goes afterwards. */
  readonly onClosed: () => void
}

/** Nothing that somebody types goes to a search engine that they have not chosen. */
export function SearchEngineDialog(props: SearchEngineDialogProps) {
  const { t, query, onConfirm, onCancel, onClosed } = props
  // Starts unticked each time the dialog is mounted. The handler below takes only a literal true
  // as ticked, and any other value counts as false.
  const [remember, setRemember] = useState(false)
  return (
    <SivoDialog open onOpenChange={(opens) => !opens && onCancel()}>
      <SivoDialogContent
        onCloseAutoFocus={(event) => {
          // Stops the dialog from placing the focus itself. Without this, its own choice would
          // compete with the one that onClosed makes.
          event.preventDefault()
          onClosed()
        }}
      >
        <SivoDialogHeader>
          <SivoDialogTitle>{t("search_title")}</SivoDialogTitle>
          <SivoDialogDescription className="line-clamp-3 wrap-anywhere">
            {t("search_description", { query })}
          </SivoDialogDescription>
        </SivoDialogHeader>
        <div className="my-4 flex flex-col gap-2">
          {searchEngines.map((engine) => (
            <SivoButton
              key={engine}
              variant="secondary"
              onClick={() => onConfirm(engine, remember)}
            >
              {t(`search_engine_${engine}`)}
            </SivoButton>
          ))}
        </div>
        <SivoCheckboxContainer>
          <SivoCheckbox
            checked={remember}
            onCheckedChange={(isChecked) => setRemember(isChecked === true)}
          />
          <SivoCheckboxLabel>{t("search_remember")}</SivoCheckboxLabel>
        </SivoCheckboxContainer>
      </SivoDialogContent>
    </SivoDialog>
  )
}

/*
 * Lets the user choose between all connectors and a selection of them. The parent holds the value,
 * and each change goes out through `onChange` as a whole new one. The field itself keeps only the
 * last selection, so that going to "all" and back doesn't lose it. `SelectedConnectors` offers
 * what can be picked, and points out connectors that the task names but may not use yet.
 */
import { useState } from "react"
import type { ConnectorAutoApproval } from "#shared/records/scheduled-tasks/connectorAutoApproval.ts"
import {
  LoadFailure,
  SivoButton,
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxEmpty,
  SivoComboboxItem,
  SivoComboboxTrigger,
  SivoRadio,
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioGroup,
  SivoRadioLabel
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import type { TaskConnector } from "../TaskConnector.ts"

export interface ConnectorAutoApprovalFieldProps {
  /**
   * Ids come only with the mode "selected". With "all" there are none in it, so the field has to
   * remember them apart.
   */
  readonly value: ConnectorAutoApproval
  readonly onChange: (value: ConnectorAutoApproval) => void
  /** What was chosen before "all", when the field begins with that. */
  readonly rememberedIds: readonly string[]
  /** Named in the task itself. */
  readonly mentionedIds: readonly string[]
  /** Undefined while nobody knows them. */
  readonly connectors: readonly TaskConnector[] | undefined
  /** Null unless they could not be read. */
  readonly onRetry: (() => void) | null
}

const cardClasses = "w-full rounded-card-md border border-default p-3 hover:border-darker"

/** What the task may use while nobody is there to be asked. */
export function ConnectorAutoApprovalField({
  value,
  onChange,
  rememberedIds,
  mentionedIds,
  connectors,
  onRetry
}: ConnectorAutoApprovalFieldProps) {
  const t = useTranslations("Tasks.approval")
  // Takes `rememberedIds` in the first render only. If that prop changes later, the field doesn't
  // follow.
  const [remembered, setRemembered] = useState(rememberedIds)
  // With a and b selected, "all" stores the two and sends the mode alone. Going back sends a and b
  // again, as a copy.
  const choose = (mode: string): void => {
    // The branches below go by the old mode and not by the one chosen. Without this line, choosing
    // "all" while it is set would switch to "selected".
    if (mode === value.mode) return
    if (value.mode === "selected") {
      setRemembered(value.connectorIds)
      onChange({ mode: "all" })
    } else onChange({ mode: "selected", connectorIds: [...remembered] })
  }
  return (
    <fieldset className="flex flex-col gap-2">
      <legend className="pb-1 text-ui-sm font-medium">{t("title")}</legend>
      <p className="text-ui-xs text-muted">{t("description")}</p>
      <SivoRadioGroup
        aria-label={t("title")}
        value={value.mode}
        onValueChange={choose}
        className="gap-2"
      >
        <SivoRadioContainer className={cardClasses}>
          <SivoRadio value="all" />
          <SivoRadioLabel>{t("all")}</SivoRadioLabel>
          <SivoRadioDescription>{t("all_description")}</SivoRadioDescription>
        </SivoRadioContainer>
        <SivoRadioContainer className={cardClasses}>
          <SivoRadio value="selected" />
          <SivoRadioLabel>{t("selected")}</SivoRadioLabel>
          <SivoRadioDescription>{t("selected_description")}</SivoRadioDescription>
        </SivoRadioContainer>
      </SivoRadioGroup>
      {value.mode === "selected" && onRetry && (
        <LoadFailure text={t("not_loaded")} onRetry={onRetry} />
      )}
      {value.mode === "selected" && connectors && (
        <SelectedConnectors
          value={value.connectorIds}
          mentionedIds={mentionedIds}
          connectors={connectors}
          onChange={(connectorIds) => onChange({ mode: "selected", connectorIds })}
        />
      )}
    </fieldset>
  )
}

interface SelectedConnectorsProps extends Pick<ConnectorAutoApprovalFieldProps, "mentionedIds"> {
  readonly connectors: readonly TaskConnector[]
  readonly value: readonly string[]
  /**
   * Gets the whole new selection, not just the id that was added or taken out.
   */
  readonly onChange: (connectorIds: string[]) => void
}

/**
 * Works out from the ids what to offer, what to name and what to warn of. Ids without a connector
 * in the list stay in `value` but have no name to show.
 */
function SelectedConnectors({ value, onChange, ...choices }: SelectedConnectorsProps) {
  const t = useTranslations("Tasks.approval")
  const format = useFormatter()
  const { mentionedIds, connectors } = choices
  // Undefined for an id that isn't among the connectors.
  const nameOf = (id: string) => connectors.find((connector) => connector.id === id)?.displayName
  // Named in the task, but not selected. Ids that aren't among the connectors are left out, since
  // the notice couldn't name them.
  const missing = mentionedIds.filter((id) => !value.includes(id) && nameOf(id) !== undefined)
  // A connector that still needs setup can't be newly picked. If it was selected before, it stays
  // on offer, so that it can be taken out again.
  const offered = connectors.filter(
    ({ id, setupStatus }) => setupStatus === "ready" || value.includes(id)
  )
  // Unknown ids become an empty array, which `flatMap` drops. Three ids with one unknown give two
  // names, and `value` keeps all three.
  const names = value.flatMap((id) => nameOf(id) ?? [])
  // Nothing is ready and nothing selected is known, so the picker would be empty. The notice stays
  // away with it.
  if (offered.length === 0) return null
  return (
    <>
      <SivoCombobox multiple value={value} onValueChange={(ids) => onChange([...ids])}>
        <SivoComboboxTrigger
          aria-label={t("choose")}
          placeholder={t("choose")}
          className="w-full min-w-0"
        >
          {names.length > 0 && format.list(names)}
        </SivoComboboxTrigger>
        <SivoComboboxContent>
          <SivoComboboxEmpty />
          {offered.map(({ id, displayName }) => (
            <SivoComboboxItem key={id} value={id} keywords={[displayName]}>
              <span dir="auto" className="block wrap-anywhere">
                {displayName}
              </span>
            </SivoComboboxItem>
          ))}
        </SivoComboboxContent>
      </SivoCombobox>
      {missing.length > 0 && (
        <p role="status" className="flex flex-wrap items-center gap-2 text-ui-sm">
          <span className="min-w-0 wrap-anywhere">
            {t("not_allowed", { names: format.list(missing.flatMap((id) => nameOf(id) ?? [])) })}
          </span>
          <SivoButton
            size="sm"
            variant="secondary"
            onClick={() => onChange([...value, ...missing])}
          >
            {t("allow")}
          </SivoButton>
        </p>
      )}
    </>
  )
}

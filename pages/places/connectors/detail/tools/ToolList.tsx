/*
 * Draws a connector's tools as a list of settings, each with a control that the caller supplies
 * through renderControl. The rows come from useToolRows, and the section shows a failure, a
 * loader, an empty card or the list, tested in that order. Nothing is stored here: changes go out
 * through onChange, and how the save went comes back in status.
 */
import type { ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { ToolPermission } from "#shared/records/connectors/toolPermission.ts"
import {
  LoadFailure,
  SivoBadge,
  SivoButton,
  SivoEmptyStateCard,
  SivoLoaderCentered,
  SivoSetting
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { DetailSection } from "../DetailSection.tsx"
import type { SaveStatus } from "../useSaveStatus.ts"
import type { ToolRow } from "./toolRows.ts"
import { useToolRows } from "./useToolRows.ts"

export interface ToolChange {
  readonly functionName: string
  readonly permission: ToolPermission
}

export interface ToolListProps {
  readonly connector: Connector
  readonly isTitleHidden?: boolean
  readonly status: SaveStatus
  readonly onChange: (changes: readonly ToolChange[]) => void
  /** The control with which one tool is decided on. */
  readonly renderControl: (tool: ToolRow) => ReactNode
}

/** What the assistant can do with a connector, and whether it asks before. */
export function ToolList({
  connector,
  isTitleHidden,
  status,
  onChange,
  renderControl
}: ToolListProps) {
  const t = useTranslations("Shared.connectors.detail.tools")
  const { rows, isError, retry } = useToolRows(connector)
  // Tools that an admin disabled are left out, so the button neither counts nor changes them.
  // While the rows load this is empty, which also hides the button.
  const open = rows?.filter(({ isAdminDisabled }) => !isAdminDisabled) ?? []
  // One allowed tool is enough to make the button ask for all. With allow, ask, ask the next value
  // is ask and one change goes out; with ask, ask, ask it is allow and three go out.
  const next = open.some(({ permission }) => permission === "allow") ? "ask" : "allow"
  // Sends just the rows that differ from next, in a single call. They are named by rawName,
  // because stored preferences are looked up by that and not by the title shown.
  const changeAll = () =>
    onChange(
      open
        .filter(({ permission }) => permission !== next)
        .map(({ rawName }) => ({ functionName: rawName, permission: next }))
    )
  return (
    <DetailSection
      title={t("title")}
      isTitleHidden={isTitleHidden}
      status={status}
      action={
        open.length > 1 && (
          <SivoButton size="sm" variant="ghost" onClick={changeAll}>
            {t(next === "allow" ? "allowAll" : "askForAll")}
          </SivoButton>
        )
      }
    >
      {isError ? (
        <LoadFailure text={t("loadFailed")} onRetry={retry} />
      ) : !rows ? (
        <SivoLoaderCentered />
      ) : rows.length === 0 ? (
        <SivoEmptyStateCard title={t("empty")} />
      ) : (
        <SivoSetting>
          {rows.map((tool) => (
            <SivoSetting.Row
              key={tool.rawName}
              title={<ToolTitle tool={tool} />}
              description={tool.description && <ToolDescription text={tool.description} />}
            >
              {renderControl(tool)}
            </SivoSetting.Row>
          ))}
        </SivoSetting>
      )}
    </DetailSection>
  )
}

function ToolTitle({ tool }: { readonly tool: ToolRow }) {
  const t = useTranslations("Shared.connectors.detail.tools")
  return (
    <span className="inline-flex max-w-full flex-wrap items-center gap-x-2 gap-y-1">
      <span className="min-w-0 wrap-anywhere">{tool.name}</span>
      {tool.readOnlyHint && <SivoBadge>{t("readOnly")}</SivoBadge>}
      {tool.visibility === "appsOnly" && <SivoBadge>{t("appsOnly")}</SivoBadge>}
      {tool.isAdminDisabled && <SivoBadge color="orange">{t("adminDisabled")}</SivoBadge>}
    </span>
  )
}

/**
 * The direction follows the text itself, since a description need not be in the language of the
 * page.
 */
const ToolDescription = ({ text }: { readonly text: string }) => (
  <span dir="auto" className="line-clamp-2 wrap-anywhere">
    {text}
  </span>
)

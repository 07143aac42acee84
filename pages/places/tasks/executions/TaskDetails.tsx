/*
 * Shows how a task is set up, row by row, with a switch between all connectors and chosen ones.
 * The task holds only ids, and their names come from lists that load separately, so each such row
 * can be loading, failed or partly gone while the others are complete. Project and Libraries leave
 * these cases to Sources; Connectors handles them itself. A row without ids is not mounted, and so
 * does not ask for its list either.
 */
import { useState, type ReactNode } from "react"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  SivoSkeleton,
  SivoSwitch,
  SivoSwitchContainer,
  SivoSwitchDescription,
  SivoSwitchLabel,
  toast
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorIcon } from "../../../parts/connectors/index.ts"
import { useScheduleLabel } from "../../../parts/schedules/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { AppLink, getProductProjectRoute } from "../../../service/navigation/index.ts"
import { getScheduledTaskConnectorIds } from "../dialog/prompt/getScheduledTaskConnectorIds.ts"
import { useLibraries, useProjects, type PickerSource } from "../dialog/sources.ts"
import { readRememberedConnectors } from "../rememberedConnectors.ts"
import { updateTask } from "../taskChanges.ts"
import { useTaskConnectors } from "../TaskConnector.ts"
import { useRunTime } from "../useRunTime.ts"
import { PageSection } from "./PageSection.tsx"
import { TaskDetail } from "./TaskDetail.tsx"

export function TaskDetails({ task }: { readonly task: ScheduledTask }) {
  const t = useTranslations("Tasks.executions")
  const getLabel = useScheduleLabel()
  const getTime = useRunTime()
  const { promptConfig, schedule, nextRunAt, connectorAutoApproval } = task
  const { libraries, projectId, message } = promptConfig
  // While all connectors are allowed there are no chosen ids, so only those that the message names
  // are listed.
  const connectorIds = getScheduledTaskConnectorIds({ message, connectorAutoApproval })
  return (
    <PageSection title={t("details")}>
      <dl className="flex flex-col gap-3 text-ui-sm">
        <TaskDetail label={t("schedule")}>{getLabel(schedule)}</TaskDetail>
        <TaskDetail label={t("next")}>{nextRunAt ? getTime(nextRunAt) : t("no_next")}</TaskDetail>
        {projectId !== null && <Project id={projectId} />}
        {libraries.length > 0 && <Libraries ids={libraries} />}
        {connectorIds.length > 0 && <Connectors ids={connectorIds} />}
      </dl>
      <AutoApprovalSwitch task={task} />
    </PageSection>
  )
}

function Project({ id }: { readonly id: string }) {
  const t = useTranslations("Tasks.executions")
  const projects = useProjects({ enabled: true })
  return (
    <TaskDetail label={t("project")}>
      <Sources source={projects}>
        {(nameOf) => {
          const name = nameOf(id)
          // Reached only when the list is known, so a missing name does not just mean that it is
          // still loading. There is no link then.
          if (name === undefined) return t("gone")
          return (
            <AppLink href={getProductProjectRoute("work", id)} className="text-link underline">
              {name}
            </AppLink>
          )
        }}
      </Sources>
    </TaskDetail>
  )
}

function Libraries({ ids }: { readonly ids: readonly string[] }) {
  const t = useTranslations("Tasks.executions")
  const format = useFormatter()
  // With the setting off the source is disabled, nothing is fetched, and each library reads as
  // gone.
  const libraries = useLibraries({ enabled: useAppSetting("documentLibraryEnabled").value })
  return (
    <TaskDetail label={t("libraries")}>
      <Sources source={libraries}>
        {(nameOf) => format.list(ids.map((id) => nameOf(id) ?? t("gone")))}
      </Sources>
    </TaskDetail>
  )
}

interface SourcesProps {
  readonly source: PickerSource
  /** Undefined is what is no longer there. */
  readonly children: (nameOf: (id: string) => string | undefined) => ReactNode
}

/** Nothing is gone only because its list is. */
function Sources({ source, children }: SourcesProps) {
  const t = useTranslations("Tasks.executions")
  if (source.state === "loading") return <SivoSkeleton className="h-4 w-32" />
  if (source.state === "error") return t("not_loaded")
  // Only "ready" and "disabled" get this far. A disabled source counts as an empty list.
  const known = source.state === "ready" ? source.data : []
  // Hands over a lookup instead of the list. As this is not called while the list is loading or
  // has failed, the rows can take undefined for gone.
  return children((id) => known.find((one) => one.id === id)?.name)
}

function Connectors({ ids }: { readonly ids: readonly string[] }) {
  const t = useTranslations("Tasks.executions")
  // Without connectors, retry tells the two cases apart: where there is one, the list has failed;
  // where there is none, it is still on its way.
  const { connectors, retry } = useTaskConnectors()
  return (
    <TaskDetail label={t("connectors")}>
      {connectors ? (
        ids.map((id) => {
          // An id that is not in the list falls back to an empty object, so the default gives the
          // text and no icon address is passed on.
          const { displayName = t("gone"), iconUrl } =
            connectors.find((connector) => connector.id === id) ?? {}
          return (
            <span key={id} className="flex min-w-0 items-center gap-1.5">
              <span className="grid size-4 shrink-0 place-items-center *:size-4">
                <ConnectorIcon connector={{ ...(iconUrl && { icon_url: iconUrl }) }} />
              </span>
              {displayName}
            </span>
          )
        })
      ) : retry ? (
        t("not_loaded")
      ) : (
        <SivoSkeleton className="h-4 w-32" />
      )}
    </TaskDetail>
  )
}

/**
 * Shows the wanted position while a change is under way, and otherwise what the task says. A
 * change that fails therefore turns the switch back without any code for it.
 */
function AutoApprovalSwitch({ task }: { readonly task: ScheduledTask }) {
  const t = useTranslations("Tasks.executions")
  /** Null unless it is on its way to the service. */
  const [wanted, setWanted] = useState<boolean | null>(null)
  const change = async (allowsAll: boolean): Promise<void> => {
    // One after the other, or the older one could land last.
    if (wanted !== null) return
    setWanted(allowsAll)
    // The choice to return to when "all" is switched off. The task itself no longer has it, since
    // the mode "all" is stored without ids.
    const connectorIds = readRememberedConnectors(task.id)
    try {
      await updateTask(task, {
        connectorAutoApproval: allowsAll ? { mode: "all" } : { mode: "selected", connectorIds }
      })
    } catch {
      // The error ends here. The switch calls change without awaiting it, so a rejection would
      // have nobody to handle it.
      toast.error(t("change_failed"))
    }
    // Reached after success and failure alike. If wanted stayed set, the check at the top would
    // ignore each later change.
    setWanted(null)
  }
  return (
    <SivoSwitchContainer position="right" className="mt-4">
      <SivoSwitch
        checked={wanted ?? task.connectorAutoApproval.mode === "all"}
        onCheckedChange={(allowsAll) => void change(allowsAll)}
      />
      <SivoSwitchLabel>{t("allow_all")}</SivoSwitchLabel>
      <SivoSwitchDescription>{t("allow_all_description")}</SivoSwitchDescription>
    </SivoSwitchContainer>
  )
}

/*
 * Lets an admin turn the workspace's telemetry on or off and lists under the switch what kinds of
 * data it concerns. Flipping the switch saves nothing yet: `ask` opens a dialog, and its confirm
 * button calls `save`. `useSaveSetting` then lays the change over the cached settings, which moves
 * the switch, and sends it to the service.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import type { WorkspaceSettings } from "#shared/service/workspace.ts"
import { SivoSwitch, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { apiWithoutReact, procedureUtils } from "../../../service/query/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { useSaveSetting } from "../rows/useSaveSetting.ts"
import { SensitiveDataList } from "./SensitiveDataList.tsx"

/** For those who administer the workspace: whether its conversations reach their monitoring. */
export function WorkspaceConvTelemetrySection() {
  const t = useTranslations("Personalization.privacy")
  const { confirm } = useSivoConfirmDialog()
  const workspaceId = useAuthenticatedSession().session.workspace.id
  const { settings } = procedureUtils.workspace
  // Suspends until the settings are there, so `data` is defined from here on.
  const { data } = useSuspenseQuery(settings.queryOptions({ workspaceId }))
  const save = useSaveSetting<WorkspaceSettings, Partial<WorkspaceSettings>>({
    queryKey: settings.queryKey({ workspaceId }),
    save: (change) =>
      apiWithoutReact.workspace.changeSettings.mutate({ workspaceId, settings: change }),
    // `change` holds just the fields that differ, so the other settings are kept from `current`.
    apply: (current, change) => ({ ...current, ...change })
  })
  // The switch is tied to `data` and not to the click, so it stays as it was when the dialog is
  // dismissed.
  const ask = (isOn: boolean) => {
    // Part of the translation keys: turning on reads `confirm.enable_title`, turning off
    // `confirm.disable_title`, so both sets of texts have to exist.
    const verb = isOn ? "enable" : "disable"
    confirm({
      title: t(`otelInstrumentationEnabled.confirm.${verb}_title`),
      description: t(`otelInstrumentationEnabled.confirm.${verb}_description`),
      confirm: {
        label: t(`otelInstrumentationEnabled.confirm.${verb}`),
        isDestructive: !isOn,
        onClick: () => save({ otel_instrumentation_enabled: isOn })
      }
    })
  }
  return (
    <div>
      <SettingRow
        searchId="privacy.telemetry"
        title={t("otelInstrumentationEnabled.title")}
        description={t("otelInstrumentationEnabled.description")}
      >
        <SivoSwitch checked={data.otel_instrumentation_enabled} onCheckedChange={ask} />
      </SettingRow>
      <SensitiveDataList
        title={t("otelInstrumentationEnabled.data.title")}
        items={[
          t("otelInstrumentationEnabled.data.messages"),
          t("otelInstrumentationEnabled.data.tools"),
          t("otelInstrumentationEnabled.data.people")
        ]}
      />
    </div>
  )
}

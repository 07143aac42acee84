/*
 * Draws the privacy settings: the training switch and, for admins, the workspace's telemetry. The
 * training value is read by a query and saved through `useSaveSetting` under the same key, so a
 * flip shows at once and goes back when it is refused.
 */
import { useQuery } from "@tanstack/react-query"
import type { TrainingUse } from "#shared/service/user.ts"
import { SivoSetting, SivoSwitch } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { apiWithoutReact, procedureUtils } from "../../../service/query/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { useSaveSetting } from "../rows/useSaveSetting.ts"
import { TrainingUseControl } from "./TrainingUseControl.tsx"
import { WorkspaceConvTelemetrySection } from "./WorkspaceConvTelemetrySection.tsx"

export function PrivacySection({ isAdmin }: { readonly isAdmin: boolean }) {
  // The telemetry part reads its settings inside its own component, so for others that query is
  // not even started.
  return (
    <SivoSetting>
      <TrainingUseSetting />
      {isAdmin && <WorkspaceConvTelemetrySection />}
    </SivoSetting>
  )
}

const { trainingUse } = procedureUtils.user

function TrainingUseSetting() {
  const t = useTranslations("Personalization.privacy.training")
  // This query does not suspend; `TrainingUseControl` draws loading and failure in the switch's
  // place.
  const query = useQuery(trainingUse.queryOptions())
  const save = useSaveSetting<TrainingUse, TrainingUse>({
    queryKey: trainingUse.queryKey(),
    save: (use) => apiWithoutReact.user.setTrainingUse.mutate(use),
    // The change is the whole value, so nothing of the old one is merged in.
    apply: (_, use) => use
  })
  return (
    <SettingRow searchId="privacy.training" title={t("title")} description={t("description")}>
      <TrainingUseControl
        query={query}
        loadErrorMessage={t("loadError")}
        renderSwitch={({ isAllowed }) => (
          <SivoSwitch checked={isAllowed} onCheckedChange={(isAllowed) => save({ isAllowed })} />
        )}
      />
    </SettingRow>
  )
}

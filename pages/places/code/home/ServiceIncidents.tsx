/*
 * Tells, above the home's other content, of running incidents at the coding service and at the git
 * hosts that the project uses. ServiceIncidents reads the three statuses and hands those with an
 * incident to Incident, which picks its words by source.
 */
import type { Project } from "#shared/service/code/projects.ts"
import { IconTriangleWarning, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import { useGitProviderServiceStatus, useIncidentStatus, usesGitProvider } from "./serviceStatus.ts"

/** Says of trouble elsewhere before anybody looks for it in the own work. */
export function ServiceIncidents({ project }: { readonly project: Project }) {
  const usesGitHub = usesGitProvider("github", { project })
  const usesGitLab = usesGitProvider("gitlab", { project })
  const service = useIncidentStatus()
  // Hooks must run in the same order at each render, so an unused host is switched off by
  // "enabled", not skipped. The markup tests usesGitHub again, so nothing shows for a host that
  // the project doesn't use.
  const gitHub = useGitProviderServiceStatus("github", { enabled: usesGitHub })
  const gitLab = useGitProviderServiceStatus("gitlab", { enabled: usesGitLab })
  // The status element stays in place while empty, so a screen reader can announce a line that
  // comes in later.
  return (
    <div role="status" className="flex flex-col gap-1 px-hang pt-3 empty:hidden">
      {service.activeIncidents.length > 0 && <Incident of="service" {...service} />}
      {usesGitHub && gitHub.hasIncident && <Incident of="github" {...gitHub} />}
      {usesGitLab && gitLab.hasIncident && <Incident of="gitlab" {...gitLab} />}
    </div>
  )
}

interface IncidentProps {
  readonly of: "service" | "github" | "gitlab"
  readonly statusPageUrl: string | undefined
}

function Incident({ of, statusPageUrl }: IncidentProps) {
  const t = useTranslations("Code.home.incidents")
  return (
    <p className="flex flex-wrap items-center gap-x-1.5 text-ui-sm text-muted">
      <IconTriangleWarning size={16} aria-hidden className="text-warning" />
      {t(of)}
      {statusPageUrl && (
        <SivoButton variant="ghost" size="sm" onClick={() => openExternalUrl(statusPageUrl)}>
          {t("details")}
        </SivoButton>
      )}
    </p>
  )
}

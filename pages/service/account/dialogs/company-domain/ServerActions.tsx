/*
 * Offers the ways to another server below the sign-in, depending on which server the app is on.
 * From its own service the way leads through the company-domain dialog, which this component opens
 * and whose state it holds. From a company's server one button goes straight back to
 * `ownServiceURL`, and the other opens the same dialog for a changed address. The state of the way
 * back belongs to the caller and comes in as `wayBack`.
 */
import type { ServerChoiceView } from "#shared/desktop/server/rpc.ts"
import { IconXmark, SivoButton, SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import { CompanyDomainDialog } from "./CompanyDomainDialog.tsx"
import { useCompanyDomain } from "./useCompanyDomain.ts"
import type { ReturnToOwnService } from "./useReturnToOwnService.ts"
import { useServerChoiceCommands } from "./useServerChoiceCommands.ts"

export interface ServerActionsProps {
  readonly server: ServerChoiceView
  readonly wayBack: ReturnToOwnService
}

/** The ways from the sign-in to another server. None where an administrator has chosen. */
export function ServerActions({ server, wayBack }: ServerActionsProps) {
  const t = useTranslations("desktopAuth")
  const domain = useCompanyDomain()
  const { dismissSuggestion } = useServerChoiceCommands()
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render.
  if (server.isManaged) return null
  // "quit_pending" counts as leaving too, so the buttons do not come free again while the app is
  // about to end.
  const isLeaving = wayBack.departure !== "idle"
  // The rejection is caught here, so `void dismiss()` leaves none unhandled. Nothing is hidden
  // locally: the suggestion goes when `server.isChangeSuggested` turns false.
  const dismiss = () =>
    dismissSuggestion().catch((cause: unknown) =>
      logFailure("Main did not hear that a suggestion was dismissed", { cause })
    )
  return (
    <div className="mt-2 grid gap-2 border-t border-default pt-6">
      {server.isOwnService ? (
        <>
          {server.isChangeSuggested && (
            <div className="flex items-start gap-2">
              <SivoTypographyP variant="muted" className="min-w-0 flex-1">
                {t("companyDomainSuggestion")}
              </SivoTypographyP>
              <SivoButton
                variant="ghost"
                size="sm"
                mode="icon-only"
                icon={IconXmark}
                aria-label={t("dismissSuggestion")}
                onClick={() => void dismiss()}
              />
            </div>
          )}
          <SivoButton variant="secondary" size="lg" onClick={() => domain.open(false)}>
            {t("useCompanyDomain")}
          </SivoButton>
        </>
      ) : (
        <>
          <SivoButton
            variant="secondary"
            size="lg"
            isLoading={isLeaving}
            onClick={() => void wayBack.leave(server.ownServiceURL)}
          >
            {t("useOwnService")}
          </SivoButton>
          <SivoButton
            variant="ghost"
            size="lg"
            isDisabled={isLeaving}
            onClick={() => domain.open(true)}
          >
            {t("changeCompanyDomain")}
          </SivoButton>
        </>
      )}
      <CompanyDomainDialog domain={domain} />
    </div>
  )
}

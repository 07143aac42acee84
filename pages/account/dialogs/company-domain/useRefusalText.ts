/*
 * Picks the translated text for a refused company server, naming its host wherever the refusal
 * carries one that the text uses.
 */
import { useTranslations } from "../../../i18n/index.ts"
import type { ServerRefusal } from "./companyDomainStep.ts"

/** What somebody is told whose company's server is not used. */
export function useRefusalText(): (refusal: ServerRefusal) => string {
  const t = useTranslations("desktopAuth")
  return (refusal) => {
    // Without a default, strict type checking reports a new status that has no text yet.
    switch (refusal.status) {
      case "invalid":
        return t("companyDomainInvalid")
      case "quorvel_account":
        return t("companyDomainQuorvelAccount", { host: refusal.host })
      case "not_configured":
        return t("companyDomainNotConfigured", { host: refusal.host })
      case "unreachable":
        return t("companyDomainUnreachable", { host: refusal.host })
      case "failed":
        return t("genericError")
    }
  }
}

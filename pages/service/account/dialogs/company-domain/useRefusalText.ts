/*
 * Turns a refusal into translated text, with the host filled in where the refusal carries one.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { ServerRefusal } from "./companyDomainStep.ts"

/**
 * Under strict type checking, a new status in `ServerRefusal` needs an entry here before the
 * lookup compiles.
 */
const keys = {
  invalid: "companyDomainInvalid",
  quorvel_account: "companyDomainQuorvelAccount",
  not_configured: "companyDomainNotConfigured",
  unreachable: "companyDomainUnreachable",
  failed: "genericError"
} as const

/** What somebody is told whose company's server is not used. */
export function useRefusalText(): (refusal: ServerRefusal) => string {
  const t = useTranslations("desktopAuth")
  return (refusal) => t(keys[refusal.status], { host: "host" in refusal ? refusal.host : "" })
}

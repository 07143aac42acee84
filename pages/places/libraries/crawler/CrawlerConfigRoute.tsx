/*
 * Shows the crawler form only if the organization's feature flag is exactly true; a missing flag
 * leads back to the libraries, like a false one.
 */
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { AppRedirect } from "../../../service/navigation/index.ts"
import { LIBRARIES_PATH } from "../libraryPaths.ts"
import { CrawlerConfigPage } from "./CrawlerConfigPage.tsx"

export function CrawlerConfigRoute() {
  const { featureFlags } = useAuthenticatedSession().session.organization
  if (featureFlags["baby_steps"] !== true) return <AppRedirect href={LIBRARIES_PATH} />
  return <CrawlerConfigPage />
}

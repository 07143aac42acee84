/*
 * Shows the apps to those whose organization has them and sends everyone else to the chat.
 */
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { AppRedirect } from "../../service/navigation/index.ts"
import { AppsPage } from "./AppsPage.tsx"
import { hasAppsAccess } from "./hasAppsAccess.ts"

export function AppsRoute() {
  const { session } = useAuthenticatedSession()
  return hasAppsAccess(session) ? <AppsPage /> : <AppRedirect href="/chat" />
}

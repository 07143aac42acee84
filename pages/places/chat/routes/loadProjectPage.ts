/*
 * Loads a project, the enabled chat features and the migration state side by side, then checks
 * whether the address fits the project. It returns when the page may be drawn, and throws a
 * redirect or a not-found for the router otherwise. A refused read is thrown before the cache is
 * asked for the project.
 */
import { notFound, redirect } from "@tanstack/react-router"
import type { ProductType } from "#shared/records/chat/index.ts"
import { getProductProjectRoute } from "../../../service/navigation/index.ts"
import { isChatWorkMigrated } from "../../../service/product-surfaces/index.ts"
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../../service/routes/index.ts"
import { enabledChatFeaturesRead, projectRead } from "../../../talk/chat-data/index.ts"
import { resolveProductRoute } from "./resolveProductRoute.ts"

export async function loadProjectPage(
  { access, queryClient, procedureUtils }: AppRouteContext,
  productType: ProductType,
  projectId: string
): Promise<void> {
  const read = projectRead(procedureUtils, projectId)
  const [chatWorkUnificationMigrated] = await Promise.all([
    isChatWorkMigrated(queryClient, procedureUtils),
    loadRouteReads({
      required: [
        queryClient.ensureQueryData(read),
        queryClient.ensureQueryData(enabledChatFeaturesRead(procedureUtils))
      ]
    })
  ])
  throwIfRouteReadRefused(queryClient, read.queryKey)
  const project = queryClient.getQueryData(read.queryKey)
  // The page shows why there is none.
  if (!project) return
  const route = resolveProductRoute({
    chatWorkUnificationMigrated,
    resourceProductType: project.productType,
    routeProductType: productType,
    settings: access.settings
  })
  // Comes from missing work access and holds for a chat project as well, whereas the chat loader
  // draws its page in that case.
  if (route.type === "notFound") throw notFound()
  if (route.type === "redirect") {
    // Replacing keeps the unfit address out of the history, so going back does not lead here
    // again.
    throw redirect({ href: getProductProjectRoute(route.productType, projectId), replace: true })
  }
}

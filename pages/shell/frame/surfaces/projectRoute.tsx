/*
 * Builds the project route of one product. The caller chooses the page component, while the loader
 * and the title are the same for every product.
 */
import { createRoute, type RouteComponent } from "@tanstack/react-router"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { loadProjectPage, useProjectDocumentTitle } from "../../../places/chat/index.ts"
import { getAppNameFromSetting, useAppSetting } from "../../../service/account/index.ts"
import { SurfacePending } from "../../../service/routes/index.ts"
import type { SurfaceRoute } from "../router/createSurfaceRoute.tsx"

/** The pages of a product's projects. */
export const createProjectRoute = (
  surfaceRoute: SurfaceRoute,
  productType: ProductType,
  component: RouteComponent
) =>
  createRoute({
    getParentRoute: () => surfaceRoute,
    path: `/${productType}/projects/$projectId`,
    // The product type goes along with the id, as the path parameters hold only the id.
    loader: ({ context, params }) => loadProjectPage(context, productType, params.projectId),
    component,
    pendingComponent: SurfacePending,
    staticData: { useDocumentTitle }
  })

function useDocumentTitle(): string {
  // Read before the fallback is needed: hooks to the right of `??` would run only in some renders,
  // which React forbids.
  const appName = getAppNameFromSetting(useAppSetting("appName"), useLocale())
  return useProjectDocumentTitle() ?? appName
}

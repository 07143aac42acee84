import { useAppNavigationSelector } from "../../../service/navigation/index.ts"
import { ConnectionsMarketplace } from "./ConnectionsMarketplace.tsx"
import { getMarketplaceSearchParams } from "./marketplaceParameters.ts"

/** The store. Its address can give values for the parameters of what is chosen there. */
export function ConnectionsMarketplaceRoute() {
  const searchString = useAppNavigationSelector(({ queryString }) => queryString)
  return <ConnectionsMarketplace searchParams={getMarketplaceSearchParams(searchString)} />
}

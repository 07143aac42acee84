import { Configuration, FrontendApi } from "@ory/client-fetch"
import { useMemo } from "react"
import { useAnviloSharedContext } from "../../console/AnviloSharedProvider.tsx"

/** The client of the service that keeps people's identities. The main process adds who asks. */
export function useOry(): FrontendApi {
  const { NEXT_PUBLIC_ORY_API_URL: basePath } = useAnviloSharedContext().env
  return useMemo(() => new FrontendApi(new Configuration({ basePath })), [basePath])
}

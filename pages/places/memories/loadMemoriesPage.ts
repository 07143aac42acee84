import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { memoriesFeatureRead, memoriesMetricsRead, memoriesRead } from "./reads.ts"

export const loadMemoriesPage = ({ queryClient, procedureUtils }: AppRouteContext): Promise<void> =>
  loadRouteReads({
    required: [
      queryClient.ensureQueryData(memoriesFeatureRead(procedureUtils)),
      queryClient.ensureQueryData(memoriesRead(procedureUtils, null)),
      queryClient.ensureQueryData(memoriesMetricsRead(procedureUtils))
    ]
  })

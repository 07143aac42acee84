/*
 * Fetches the details of one local plugin by passing its name, project and directory to the
 * session's host query.
 */
import type { LocalPluginAddress } from "#shared/local-plugins/LocalPlugin.ts"
import { useCodeQuery } from "../../../code-procedures/index.ts"

export const useLocalPluginDetails = ({ name, projectId, directoryPath }: LocalPluginAddress) =>
  useCodeQuery(({ sessionConfig }) =>
    sessionConfig.readHostPluginDetails.queryOptions({ name, projectId, directoryPath })
  )

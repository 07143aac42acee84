import { useQuery } from "@tanstack/react-query"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { DEFAULT_MAX_FILE_SIZE_BYTES } from "../checks/fileLimits.ts"

const supportedFiletypes = () =>
  procedureUtils.library.getSupportedFiletypes.queryOptions(undefined, { staleTime: Infinity })

/** Gives what asks the service for the size of the largest file that it takes, at most once, where nobody knows it. */
export function useMaxFileSizeBytes(
  isSignedIn: boolean,
  known: number | undefined
): () => Promise<number> {
  const enabled = isSignedIn && known === undefined
  useQuery({ ...supportedFiletypes(), enabled, throwOnError: false }, queryClient)
  return async () => {
    if (known !== undefined) return known
    // Without an answer the service says itself what is too large for it.
    const answer = await queryClient.ensureQueryData(supportedFiletypes()).catch(() => null)
    return answer?.max_file_size_bytes ?? DEFAULT_MAX_FILE_SIZE_BYTES
  }
}

import type { Operation } from "@trpc/client"
import { observableToPromise } from "@trpc/server/observable"
import type { CodeCloudCache } from "./CodeCloudCache.ts"
import type { NextLink } from "./reportingCloud.ts"

/** Asks a query and keeps its answer, unless answers from before were forgotten meanwhile. */
export async function askCloud(
  op: Operation,
  next: NextLink,
  cache: CodeCloudCache,
  stamp = cache.requestStamp()
): Promise<unknown> {
  const { result } = await observableToPromise(next(op))
  const data = "data" in result ? result.data : undefined
  if (stamp === cache.requestStamp()) cache.save(op.path, op.input, data)
  return data
}

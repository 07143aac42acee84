import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import { useFormatter } from "../../../base/i18n/index.ts"

/** A run is known by when it began. */
export function useRunTitle(): (run: SporleRun) => string {
  const format = useFormatter()
  return ({ startedAt }) =>
    format.dateTime(new Date(startedAt), { dateStyle: "medium", timeStyle: "short" })
}

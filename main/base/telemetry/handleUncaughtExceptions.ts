import { tellEventSink } from "./eventSink.ts"
import { getLogger } from "./logger.ts"

const logger = getLogger("Core")

/** Whatever nobody has caught is reported, and the app goes on. Gives the function that ends it. */
export function handleUncaughtExceptions(): () => void {
  let isReporting = false
  const report = (error: unknown): void => {
    // What fails while it reports would come back here, without end.
    if (isReporting) return
    isReporting = true
    try {
      tellEventSink((sink) => sink.captureFatal(error))
      logger.error("Uncaught exception in the main process", { error })
    } catch {
      // Nowhere is left to say it.
    } finally {
      isReporting = false
    }
  }
  process.on("uncaughtException", report)
  return () => process.off("uncaughtException", report)
}

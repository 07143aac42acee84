import type { FromFilesLayer } from "#shared/desktop/files-layer/messages.ts"
import { describeProcessFailure } from "#shared/helpers/values/describeProcessFailure.ts"
// The door of the shell would bring a whole browser's worth of modules along.
import { parentPort } from "../../../desktop-shell/helpers/parentPort.ts"

type Crash = FromFilesLayer<"crashed">

// This process tells how it ends, also when its program can't be loaded.
process.on("uncaughtExceptionMonitor", (error) => report("uncaught_exception", error))
process.on("unhandledRejection", (error) => report("unhandled_rejection", error))

import("./server/serveHost.ts").then(
  ({ serveHost }) => serveHost(parentPort()),
  (error: unknown) => {
    report("uncaught_exception", error)
    process.exit(1)
  }
)

function report(errorType: Crash["errorType"], error: unknown): void {
  try {
    const crash: Crash = { kind: "crashed", errorType, ...describeProcessFailure(error) }
    parentPort().post(crash)
  } catch {
    // The host sees the end of the process all the same.
  }
}

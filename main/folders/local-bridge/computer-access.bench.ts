/*
 * Times the reading of a 256 KB file through the bridge against the same reads sent straight to a
 * files layer. The setup runs once, as the module loads: it builds the worker, writes the file,
 * connects the desktop session and then opens the workspace's end. Both roads use the same folder
 * and worker script, so the bridge is what they differ in.
 */
import { mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import { buildHelpers } from "../../../scripts/buildApp.ts"
import { type Bench, timed } from "../../../scripts/measure.ts"
import {
  createFilesLayerHost,
  openFilesLayer
} from "../files-layer-host/fixtures/openFilesLayer.ts"
import { startBridgeDoor } from "./fixtures/startBridgeDoor.ts"
import { LOCAL_BRIDGE_TIMING } from "./limits.ts"
import { openLocalBridgeDesktopSession } from "./session/openLocalBridgeDesktopSession.ts"

const root = realpathSync(mkdtempSync(join(tmpdir(), "computer-access-bench-")))
const worker = join(root, "programs/files-layer.js")
await buildHelpers(join(root, "programs"))
const folder = join(root, "shared")
mkdirSync(folder)

/** As much as one read gives: 1,024 lines of 64 bytes. */
const LINES_PER_READ = 1024
// Twelve times five bytes and the four of `end\n` make 64 a line; 4 × 1,024 such lines are 262,144
// bytes, which four reads at offsets 0, 1,024, 2,048 and 3,072 cover once.
writeFileSync(join(folder, "large.txt"), `${"word ".repeat(12)}end\n`.repeat(4 * LINES_PER_READ))
const reads = [0, 1, 2, 3].map((part) => ({
  file_path: "/local-mount/large.txt",
  offset: part * LINES_PER_READ,
  limit: LINES_PER_READ
}))

const cloud = await startBridgeDoor(LOCAL_BRIDGE_TIMING)
const { transport, worker: bridged } = createFilesLayerHost({ folder, worker })
await openLocalBridgeDesktopSession({
  baseUrl: cloud.baseUrl,
  requestId: "bench",
  chatId: "chat",
  filesLayer: transport,
  buildHandshake: () => Promise.resolve({ headers: {} }),
  onStateChange: () => {},
  onSessionEvent: () => {}
})
const workspace = await cloud.openWorkspace("bench", "chat")
const direct = await openFilesLayer({ folder, worker })
// An exit handler can only do synchronous work. The workers go first, since they may still hold
// files in the folder that is removed.
process.once("exit", () => {
  bridged().kill()
  direct.worker().kill()
  rmSync(root, { recursive: true, force: true, maxRetries: 5 })
})

/**
 * Counts on across runs, so that no call repeats an earlier id.
 */
let callCount = 0
const tool = FILES_LAYER_TOOL_NAMES.readFile

export default [
  {
    name: "256 KB read through the bridge (the same calls to the files layer)",
    measure: () =>
      timed(async () => {
        for (const values of reads) {
          await workspace.call({ toolCallId: `call-${++callCount}`, tool, arguments: values })
        }
      }),
    limit: {
      times: 3,
      of: () =>
        timed(async () => {
          for (const values of reads) await direct.call(tool, values)
        })
    },
    runs: 15
  }
] satisfies Bench[]

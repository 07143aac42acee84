import { homedir } from "node:os"
import { join } from "node:path"
import { Readable, Writable } from "node:stream"
import { answerPeer, type PeerQuestion } from "./methods/answerPeer.ts"
import { answerRequest } from "./methods/answerRequest.ts"
import { readServers } from "./methods/readServers.ts"
import { Runtime } from "./sessions/Runtime.ts"

// Keeps its sessions and settings in the folder that is named, or the app has named, and shares it with its like.
const [home = process.env["OSKA_AGENT_HOME"] ?? join(homedir(), ".oska-agent")] =
  process.argv.slice(2)
const runtime = new Runtime(
  home,
  Writable.toWeb(process.stdout),
  Readable.toWeb(process.stdin) as ReadableStream<Uint8Array>,
  {
    answerRequest,
    answerPeer: (asked, question) => answerPeer(asked, question as PeerQuestion),
    readServers
  }
)
const end = (): void => void runtime.end().finally(() => process.exit())
process.on("SIGTERM", end)
// The app that reads is gone.
process.stdout.on("error", end)
await runtime.run()
process.exit()

import { spawn, type ChildProcess } from "node:child_process"

/**
 * Waits for the end of its input, which comes with the end of the app, however that ends. Then the
 * group gets six seconds to end by itself: on a busy machine they take eight.
 */
const watcher = `
read -r _
for _ in 1 2 3 4 5 6; do
  kill -0 "-$1" 2>/dev/null || exit 0
  sleep 1
done
kill -9 "-$1" 2>/dev/null
`

/**
 * Ends a process group when this process is gone: a runtime that hears neither a signal nor the end of
 * its input would live on for ever. Gives the function that calls the watch off.
 */
export function endGroupWithApp(groupId: number): () => void {
  const child: ChildProcess = spawn("/bin/sh", ["-c", watcher, "sh", String(groupId)], {
    // Else it would end with the app's own group.
    detached: true,
    stdio: ["pipe", "ignore", "ignore"]
  })
  child.on("error", () => {})
  child.stdin?.on("error", () => {})
  child.unref()
  return () => void child.kill("SIGKILL")
}

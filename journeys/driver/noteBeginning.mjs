// @ts-check
// Loaded into every Node of a start, npm's own too; the main process notes when it began.
import { writeFileSync } from "node:fs"

const { BEGINNING_FILE } = process.env
if (BEGINNING_FILE && process.argv[1]?.endsWith("main/start.js")) {
  writeFileSync(BEGINNING_FILE, String(performance.timeOrigin))
}

/*
 * Runs the checks with the test choice "changed" and waits for them.
 */
import { runChecks } from "./runChecks.ts"

await runChecks({ tests: "changed" })

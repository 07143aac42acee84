/*
 * Asks `runChecks` for all tests and waits until it is done.
 */
import { runChecks } from "./runChecks.ts"

await runChecks({ tests: "all" })

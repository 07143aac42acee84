/*
 * Brings the browser first; a failure there stops the build.
 */
import { bringBrowser } from "./bringBrowser.ts"
import { buildApp } from "./buildApp.ts"

await bringBrowser()
await buildApp()

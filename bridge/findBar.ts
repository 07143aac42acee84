/*
 * Lets this page ask for its port to the main process.
 */
import { handOffIpcPort } from "./handOffIpcPort.ts"

handOffIpcPort()

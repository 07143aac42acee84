import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../base/telemetry/index.ts"

type Listener = (recordsFolder: string) => void

const listeners = new Listeners<[recordsFolder: string]>(logFault)

/** Tells of each change set that was filed, has changed or has gone. Gives the function that ends it. */
export function followChangeSets(listener: Listener): () => void {
  return listeners.subscribe(listener)
}

/** Once the disk has it. */
export function tellOfChangeSet(recordsFolder: string): void {
  listeners.tell(recordsFolder)
}

import { spawn } from "node:child_process"
import type { Writable } from "node:stream"

/**
 * Ends what the runtime has started once the runtime is gone, also when it was killed. It is a program
 * of its own that reads from a pipe: the system closes that pipe however the runtime ends.
 */
class ProcessGuard {
  #orders: Orders | undefined

  /** A negative id stands for a whole group, as for `kill`. Call the answer once it has ended: ids are used again. */
  watch(id: number): () => void {
    this.#order(`watch ${id}`)
    return () => this.#order(`forget ${id}`)
  }

  #order(line: string): void {
    this.#orders ??= startGuard()
    this.#orders.write(`${line}\n`)
  }
}

/** One for the whole runtime. */
export const processGuard = new ProcessGuard()

const guardScript = `
ids=
while read -r order id; do
  others=
  for other in $ids; do [ "$other" = "$id" ] || others="$others $other"; done
  ids=$others
  [ "$order" = forget ] || ids="$ids $id"
done
for id in $ids; do kill -9 "$id"; done 2>/dev/null
`

type Orders = Writable & { readonly unref?: () => void }

function startGuard(): Orders {
  // In a group of its own: who ends the runtime's group must not end the guard first.
  const guard = spawn("/bin/sh", ["-c", guardScript], {
    detached: true,
    stdio: ["pipe", "ignore", "ignore"]
  })
  guard.unref()
  // Without a guard the work goes on.
  guard.on("error", () => {})
  const orders: Orders = guard.stdin
  orders.on("error", () => {})
  // It must not keep the runtime from ending.
  orders.unref?.()
  return orders
}

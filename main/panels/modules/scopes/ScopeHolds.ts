import type { RpcPort } from "#shared/desktop/rpc/index.ts"

interface Hold {
  count: number
  readonly released: PromiseWithResolvers<void>
}

/** Keeps scopes still: what begins for them meanwhile waits. */
export class ScopeHolds {
  readonly #holds = new Map<string, Hold>()

  /** Gives the function that lets the scope go on, once everybody who holds it has called theirs. */
  hold(hostId: string): () => void {
    const hold = this.#holds.get(hostId) ?? { count: 0, released: Promise.withResolvers<void>() }
    this.#holds.set(hostId, hold)
    hold.count += 1
    let isHolding = true
    return () => {
      if (!isHolding) return
      isHolding = false
      hold.count -= 1
      if (hold.count > 0) return
      this.#holds.delete(hostId)
      hold.released.resolve()
    }
  }

  /** Settles when nobody holds the scope. */
  async released(hostId: string): Promise<void> {
    for (let hold = this.#holds.get(hostId); hold; hold = this.#holds.get(hostId)) {
      await hold.released.promise
    }
  }

  /** A port whose messages wait as well. */
  holding(hostId: string, port: RpcPort): RpcPort {
    return {
      ...port,
      onMessage: (listener) => {
        let waiting: unknown[] = []
        const letGo = async (): Promise<void> => {
          await this.released(hostId)
          const messages = waiting
          waiting = []
          messages.forEach(listener)
        }
        return port.onMessage((message) => {
          if (waiting.length > 0) waiting.push(message)
          else if (this.#holds.has(hostId)) {
            waiting = [message]
            void letGo()
          } else listener(message)
        })
      }
    }
  }
}

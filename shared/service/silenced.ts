interface Source {
  readonly readyState: number
  readonly CLOSED: number
  dispatchEvent(event: never): boolean
}

/**
 * The class of `eventsource`, as a browser has it: once it is closed, it tells nothing. The library goes on with
 * what had arrived before, and the listeners of a subscription that has ended throw then.
 */
export function silenced<
  // A class that extends another one has to take all.
  SourceClass extends new (...args: any[]) => Source
>(EventSource: SourceClass): SourceClass {
  return class extends EventSource {
    override dispatchEvent(event: never): boolean {
      // A connection that was refused is closed before it says so.
      const { type } = event as { readonly type: string }
      const isHeard = this.readyState !== this.CLOSED || type === "error"
      return !isHeard || super.dispatchEvent(event)
    }
  }
}

import { EventSource } from "eventsource"

/**
 * Tells nothing once it is closed, as in a browser. The library goes on with what had arrived before, and
 * the listeners of a subscription that has ended throw then: that would end the app.
 */
export class SilencedEventSource extends EventSource {
  override dispatchEvent(event: Event): boolean {
    // A connection that was refused is closed before it says so.
    const isHeard = this.readyState !== this.CLOSED || event.type === "error"
    return !isHeard || super.dispatchEvent(event)
  }
}

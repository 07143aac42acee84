/** Asks for events that the page answered no sooner than after these milliseconds; 16 is the least. */
export const eventTimings = (durationThreshold: number): PerformanceObserverInit => {
  // The types don't know the threshold.
  const init = { type: "event", durationThreshold }
  return init
}

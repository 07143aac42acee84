/** Milliseconds since the process began; null for what has not happened. */
export interface ColdStart {
  readonly webViewLoaded: number | null
  readonly windowShown: number | null
}

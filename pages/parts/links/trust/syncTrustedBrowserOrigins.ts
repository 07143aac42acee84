import { captureException } from "../../../base/telemetry/index.ts"

/** After an answer that the service has taken. A website that is not trusted is asked about again. */
export function syncTrustedBrowserOrigins(
  origins: readonly string[],
  trustBrowserDomain: ((origin: string) => Promise<unknown>) | undefined
): void {
  for (const origin of origins) trustBrowserDomain?.(origin).catch(captureException)
}

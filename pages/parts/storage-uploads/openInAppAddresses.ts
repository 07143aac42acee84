/**
 * Carries the wish to open a document in an app through the address while its storage is being
 * connected. One function writes the app, the document and its version into the query of the
 * address to return to. After the return another reads them together with the outcome of
 * connecting, and removes them so that they take effect once. Both directions use the same table
 * of parameter names, with a separate set for each app.
 */
export interface OpenInAppIntentParams {
  readonly intentParam: string
  readonly canvaIdParam: string
  readonly canvaVersionParam: string
  /** What the app opens. */
  readonly canvaType: string
}

/** Apps that open documents out of a connected storage service. */
export const OPEN_IN_APPS = ["google_slides", "google_sheets"] as const

/**
 * Drawn from the list, so a new app there also demands its entry in the parameter table.
 */
export type OpenInApp = (typeof OPEN_IN_APPS)[number]

export const OPEN_IN_APP_INTENT_PARAMS: Readonly<Record<OpenInApp, OpenInAppIntentParams>> = {
  google_slides: {
    intentParam: "open_in_slides",
    canvaIdParam: "slides_canva_id",
    canvaVersionParam: "slides_canva_version",
    canvaType: "presentation"
  },
  google_sheets: {
    intentParam: "open_in_sheets",
    canvaIdParam: "sheets_canva_id",
    canvaVersionParam: "sheets_canva_version",
    canvaType: "spreadsheet"
  }
}

/** As the service names them when it leads back to the page. */
const CONNECTOR_OAUTH_INTEGRATION_ID_PARAM = "integration_id"
/**
 * Its mere presence means failure, whatever its value.
 */
const CONNECTOR_OAUTH_ERROR_PARAM = "error"
const CONNECTOR_OAUTH_SUCCESS_PARAM = "success"

/** Somebody wanted to open a document in an app, and had to connect its storage first. */
export interface OpenCanvaInAppIntent {
  readonly app: OpenInApp
  readonly canvaId: string
  readonly canvaType: string
  readonly canvaVersion: number
}

export interface ConnectorOAuthCallback {
  readonly type: "success" | "error"
  readonly integrationId: string
}

export interface OpenCanvaInAppResume extends OpenCanvaInAppIntent {
  /** How connecting ended, if it did. */
  readonly connectorOAuthCallback: ConnectorOAuthCallback | null
}

interface RedirectOptions {
  readonly app: OpenInApp
  readonly canva: { readonly id: string; readonly version: number }
  readonly currentUrl: string
}

/** Where to come back to after connecting the storage. */
export function buildOpenCanvaInAppRedirectUrl({
  app,
  canva,
  currentUrl
}: RedirectOptions): string {
  const { intentParam, canvaIdParam, canvaVersionParam } = OPEN_IN_APP_INTENT_PARAMS[app]
  const url = new URL(currentUrl)
  // Setting replaces an earlier value, so a second attempt from the same address leaves no
  // duplicates. Other parameters and the fragment stay.
  url.searchParams.set(intentParam, "1")
  url.searchParams.set(canvaIdParam, canva.id)
  url.searchParams.set(canvaVersionParam, String(canva.version))
  return url.href
}

/**
 * Gives null unless the flag, a document id and a whole version are all there.
 */
export function readOpenCanvaInAppIntent(params: URLSearchParams): OpenCanvaInAppIntent | null {
  // If the flags of several apps are set, the first in OPEN_IN_APPS wins.
  const app = OPEN_IN_APPS.find(
    (name) => params.get(OPEN_IN_APP_INTENT_PARAMS[name].intentParam) === "1"
  )
  if (!app) return null
  const { canvaIdParam, canvaVersionParam, canvaType } = OPEN_IN_APP_INTENT_PARAMS[app]
  const canvaId = params.get(canvaIdParam)
  const version = params.get(canvaVersionParam)
  // The version is tested as text because Number would turn an empty string into 0 and accept
  // "1.5".
  if (!canvaId || version === null || !/^-?\d+$/.test(version)) return null
  // The type comes from the table and not from the address, so it always fits the app.
  return { app, canvaId, canvaType, canvaVersion: Number(version) }
}

export function readConnectorOAuthCallback(params: URLSearchParams): ConnectorOAuthCallback | null {
  const integrationId = params.get(CONNECTOR_OAUTH_INTEGRATION_ID_PARAM)
  const hasFailed = params.has(CONNECTOR_OAUTH_ERROR_PARAM)
  const success = params.get(CONNECTOR_OAUTH_SUCCESS_PARAM)
  // Without an id, or with neither an error nor a success parameter, the address tells of no
  // outcome.
  if (!integrationId || (!hasFailed && success === null)) return null
  return { type: hasFailed || success !== "true" ? "error" : "success", integrationId }
}

/** What the page's address says of it, once: it is taken out of there. */
export function takeCurrentOpenCanvaInAppResume(): OpenCanvaInAppResume | null {
  // Where there is no window, there is no address to read either.
  if (typeof window === "undefined") return null
  const url = new URL(location.href)
  const intent = readOpenCanvaInAppIntent(url.searchParams)
  // Leaves the address as it is, including any outcome of connecting that stands there without an
  // intent.
  if (!intent) return null
  // Read before the parameters are deleted below, from the same URL object.
  const connectorOAuthCallback = readConnectorOAuthCallback(url.searchParams)
  const { intentParam, canvaIdParam, canvaVersionParam } = OPEN_IN_APP_INTENT_PARAMS[intent.app]
  const taken = [intentParam, canvaIdParam, canvaVersionParam]
  // The general names "error" and "success" are removed only when they belonged to a recognised
  // outcome.
  if (connectorOAuthCallback) {
    taken.push(
      CONNECTOR_OAUTH_INTEGRATION_ID_PARAM,
      CONNECTOR_OAUTH_ERROR_PARAM,
      CONNECTOR_OAUTH_SUCCESS_PARAM
    )
  }
  for (const name of taken) url.searchParams.delete(name)
  // Replaces the current history entry and keeps its state, without loading the page. A reload
  // then finds no intent and does not start over.
  history.replaceState(history.state, "", url)
  return { ...intent, connectorOAuthCallback }
}

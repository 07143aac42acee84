import type { ConnectorAuthResult } from "#shared/records/connectors/ConnectorAuthResult.ts"
import { confirmConnectorSignIn } from "../flows/connectorSignIns.ts"

/** As when the browser leads back into the app after a sign-in. */
export const comeBackFromSignIn = (result: ConnectorAuthResult) => confirmConnectorSignIn(result)

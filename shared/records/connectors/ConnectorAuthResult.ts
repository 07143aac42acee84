/** How the sign-in of a connector ended in the user's browser, as a link into the app tells it. */
export type ConnectorAuthResult =
  | { readonly outcome: "none" }
  | { readonly outcome: "error" | "success"; readonly connectorId: string }

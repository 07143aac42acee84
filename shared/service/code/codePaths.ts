/** Begins the addresses of the code procedures, with the cloud and on the app's own origin. */
export const CODE_TRPC_PATH = "/api/code-trpc"

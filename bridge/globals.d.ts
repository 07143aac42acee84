/** The channels to the main process. */
declare const desktopShell: import("../desktop-shell/in-page/BridgeHost.ts").BridgeHost

/** The main process puts it before the script of the main view. */
declare const desktopFacts: import("#shared/desktop/desktop-api/index.ts").DesktopFacts

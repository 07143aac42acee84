export { Alerts, type AlertResolution, type RaisedAlert } from "./Alerts.ts"
export { AlertWindow } from "./AlertWindow.ts"

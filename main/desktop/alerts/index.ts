export { Alerts, type RaisedAlert } from "./Alerts.ts"
export { AlertWindow } from "./AlertWindow.ts"

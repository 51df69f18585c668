/** The content of ".lock": which device has the project open. */
export interface LockRecord {
  readonly deviceId: string;
  readonly deviceName: string;
  readonly sessionId: string;
  readonly acquiredAt: string;
  readonly heartbeatAt: string;
  readonly schemaVersion: 1;
}

const KIB = 1024;
const MIB = KIB * KIB;

/** "512 KB", or from one on "1.5 MB". */
export function formatMb(bytes: number): string {
  return bytes < MIB ? `${Math.max(0, Math.round(bytes / KIB))} KB` : `${(bytes / MIB).toFixed(1)} MB`;
}

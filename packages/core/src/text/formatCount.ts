/** 1234 gives "1.234". */
export function formatCount(value: number): string {
  // \B keeps a point from standing before the first digit: 123456 gives "123.456" and not
  // ".123.456".
  return String(Math.round(value)).replace(/\B(?=(\d{3})+$)/g, ".");
}

/** A measure as one writes it: "3,5". */
export function formatDecimal(value: number, digits = 2): string {
  return value.toLocaleString("es", { maximumFractionDigits: digits, useGrouping: false, signDisplay: "negative" });
}

/** "512 KB", "1,5 MB", "2 GB". */
export function formatSize(bytes: number): string {
  const kilobytes = Math.max(0, bytes / 1024);
  // Rounded up, so that 100 bytes show as "1 KB" and not as "0 KB".
  if (kilobytes < 1024) return `${Math.ceil(kilobytes)} KB`;
  const megabytes = kilobytes / 1024;
  return megabytes < 1024 ? `${formatDecimal(megabytes, 1)} MB` : `${formatDecimal(megabytes / 1024, 1)} GB`;
}

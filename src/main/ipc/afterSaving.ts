import type { DesktopCloudService } from "../cloud/desktopCloudService";

export type AfterSaving = <T>(saving: Promise<T>) => Promise<T>;

/** Tells the cloud of each save once the disk has it, so that the sync it plans sees it. */
export function afterSaving(cloud: DesktopCloudService): AfterSaving {
  return async (saving) => {
    const saved = await saving;
    cloud.notifyLocalWrite();
    return saved;
  };
}

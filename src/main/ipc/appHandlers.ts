import { version } from "../../../package.json";
import type { AppInfo } from "../../shared/calls";
import { PRODUCT_NAME } from "../productName";
import type { FamilyHandlers } from "./handlers";

export const appHandlers: FamilyHandlers<"app"> = {
  "app:get-info": () => ({ name: PRODUCT_NAME, version, platform: platformName(process.platform) }),
};

function platformName(platform: NodeJS.Platform): AppInfo["platform"] {
  return platform === "win32" || platform === "darwin" || platform === "linux" ? platform : "other";
}

import { expect, test } from "vitest";
import { t } from "./t";

test("a key gives its text", () => expect(t("app.name")).toBe("Tindra Dideviv"));

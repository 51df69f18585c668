export { formatDecimal as decimal } from "@marlevo/core";

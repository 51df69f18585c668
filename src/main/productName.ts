export const PRODUCT_NAME = "Tindra Dideviv";

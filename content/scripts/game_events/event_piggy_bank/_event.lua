-- Lotte's Piggy Bank: what wishes put into it stands beside them, PiggyBankReward.
SKU = "piggy_bank.2_99"
